#pragma once

namespace engine {

class Camera;
class Texture;

// What turns the scene into pixels. The display module brings one; without it only clear colours come out.
class Painter {
public:
    static Painter& Current();
    // For the rest of the run, which the painter must outlast.
    static void Install(Painter&);

    // Both cover the whole texture, whatever its size.
    virtual void DrawView(const Camera&, Texture&);
    virtual void DrawScreen(Texture&);

    virtual ~Painter() = default;
};

} // namespace engine
