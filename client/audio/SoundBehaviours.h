#pragma once

#include "client/audio/SoundEmitter.h"
#include "engine/physics/Contact.h"

// Components that play sounds without code in the screens.

// The base of those that play an emitter of their object when its control is used.
class SelectableSoundBehaviour : public Component {
public:
    // The first emitter that is enabled, else the first.
    void PlaySound();

private:
    virtual void OnAwake() = 0;
    void OnWake() override;

    std::vector<Ref<SoundEmitter>> m_fmodEvents;

    BOOST_DESCRIBE_CLASS(SelectableSoundBehaviour, (Component), (PlaySound), (), ())
};

class ClickSoundBehaviour : public SelectableSoundBehaviour {
public:
    // Makes this all that a tap on the part does, besides its click. A part without a button is skipped.
    static void OnTap(Ref<Component> part, const Callback<>&);

    // For a screen that has cleared its button's handlers. Each call adds one more.
    void AddClickBehavior();

private:
    void OnAwake() override { AddClickBehavior(); }

    BOOST_DESCRIBE_CLASS(ClickSoundBehaviour, (SelectableSoundBehaviour), (), (), ())
};

class ToggleSoundBehaviour : public SelectableSoundBehaviour {
private:
    void OnAwake() override;

    BOOST_DESCRIBE_CLASS(ToggleSoundBehaviour, (SelectableSoundBehaviour), (), (), ())
};

class DropDownSoundBehaviour : public SelectableSoundBehaviour {
private:
    void OnAwake() override;

    BOOST_DESCRIBE_CLASS(DropDownSoundBehaviour, (SelectableSoundBehaviour), (), (), ())
};

// The target of an animation's keyframes. An empty path does nothing.
class AudioAnimationEvent : public Component {
public:
    // The sound played before goes on to its end, and can no longer be stopped.
    void PlayFMODAnimationEvent(std::string path);
    // Fades the latest sound out, whatever the path.
    void StopFMODAmimationEvent(std::string path);

private:
    FMODEventWrapper m_audioevent;

    BOOST_DESCRIBE_CLASS(AudioAnimationEvent, (Component), (PlayFMODAnimationEvent, StopFMODAmimationEvent), (), ())
};

class AudioCollisionTrigger : public Component, public ContactListener {
public:
    void OnTriggerEnter(const Contact&) override;
    void OnCollisionEnter(const Contact&) override;

    std::string checkTag;
    std::string audioEvent;
    // The square of the least speed at which a collision sounds.
    float minimumInpactForce = 10;

private:
    void Check(const Collider&) const;

    BOOST_DESCRIBE_CLASS(AudioCollisionTrigger, (Component), (checkTag, audioEvent, minimumInpactForce), (), ())
};
