#pragma once

#include "kit/boundary/qsdkplugin.h"
#include "kit/core/Value.h"

// The ids under which texts and nodes cross the boundary. They outlast a session, because the client may still hold
// some when the next one starts.
namespace kit::handles {

// Any thread may call these three.
int64_t AddText(Text);
const char* FindText(int64_t id);
void ReleaseText(int64_t id);

int64_t AddNode(SharedJson);
// Null for an id that is not out.
const SharedJson& FindNode(int64_t id);
void ReplaceNode(int64_t id, SharedJson);
void ReleaseNode(int64_t id);

struct Counts {
    int64_t nodes;
    int64_t texts;
    int64_t badReleases;
};

Counts Count();

// Takes over a text, and only borrows a node.
Value Receive(QSDKParam);
// The client must release the text or node.
QSDKParam Send(const Value&);

} // namespace kit::handles
