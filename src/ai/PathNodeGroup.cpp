/*
 * Keeps nodes in one list and links them by their index there, so a walk is a sequence of indices.
 * GetHeadNode or GetNearestNode gives its start, GetRandomLink or GetLinkNearestToDirection the
 * next step, for which the walker also names the node it came from. Positions are stored in the
 * group's space and turned into world space when asked for. Removing a node renumbers those behind
 * it.
 */
#include "ai/PathNodeGroup.h"

#include "runtime/core/Random.h"
#include "runtime/core/SceneObject.h"

DESCRIBE(NodeLink, void, _linkToNodeId, _traverseLinkBehaviour)
DESCRIBE(PathNode, void, _isHeadNode, _atNodeBehaviour, _stopTimeMin, _stopTimeMax, _position, _forward, _nodeLinkData)
DESCRIBE(PathNodeGroup, Component, _pathNodes)

const PathNode* PathNodeGroup::GetNode(int node) const {
    return node >= 0 && size_t(node) < _pathNodes.size() ? &_pathNodes[size_t(node)] : nullptr;
}
Vec3 PathNodeGroup::GetWorldPos(int node) const {
    return transform().PointToWorld(_pathNodes.at(size_t(node))._position);
}

// Searches from the back, so of several marked nodes the last one counts. With node 1 of 3 marked,
// rend - head is 2 and the result 1; with none marked it is 0 - 1, raised to 0, even for an empty
// list.
int PathNodeGroup::GetHeadNode() const {
    const auto head =
        std::find_if(_pathNodes.rbegin(), _pathNodes.rend(), [](const PathNode& n) { return n._isHeadNode; });
    return std::max(int(_pathNodes.rend() - head) - 1, 0);
}

int PathNodeGroup::GetNearestNode(Vec3 position) const {
    int nearest = -1;
    float least = std::numeric_limits<float>::infinity();
    for (int i = 0; i < int(_pathNodes.size()); ++i) {
        const float distance = (GetWorldPos(i) - position).LengthSqr();
        if (distance >= least) continue;
        least = distance;
        nearest = i;
    }
    return nearest;
}

const NodeLink* PathNodeGroup::GetRandomLink(int node, int previousNode) const {
    const PathNode* const from = GetNode(node);
    if (!from || from->_nodeLinkData.empty()) return nullptr;
    // The last link is only taken when another one would lead back: a chain that is linked both ways is walked on.
    const auto& links = from->_nodeLinkData;
    // Begins at a random link and wraps round, so that each is tried at most once: with 3 links
    // and a first of 2 the order is 2, 0, 1.
    const int count = int(links.size()), first = Random::Int(0, count - 1);
    for (int i = 0; i < count; ++i) {
        const NodeLink& link = links[size_t((first + i) % count)];
        if (link._linkToNodeId != previousNode && GetNode(link._linkToNodeId)) return &link;
    }
    return nullptr;
}

const NodeLink* PathNodeGroup::GetLinkNearestToDirection(int node, int previousNode, Vec3 direction) const {
    const PathNode* const from = GetNode(node);
    if (!from) return nullptr;
    const NodeLink* nearest = nullptr;
    float least = std::numeric_limits<float>::infinity();
    for (const NodeLink& link : from->_nodeLinkData) {
        if (link._linkToNodeId == previousNode || !GetNode(link._linkToNodeId)) continue;
        const float angle = Angle(direction, GetWorldPos(link._linkToNodeId) - GetWorldPos(node));
        if (angle >= least) continue;
        least = angle;
        nearest = &link;
    }
    return nearest;
}

int PathNodeGroup::MakeNode(Vec3 worldPosition, Vec3 forward) {
    PathNode node;
    node._isHeadNode = _pathNodes.empty();
    node._position = transform().PointToLocal(worldPosition);
    node._forward = forward;
    _pathNodes.push_back(node);
    return int(_pathNodes.size()) - 1;
}

// Links to the removed node go, and those to later nodes move down by one: after removing 2, a
// link to 5 says 4. The index must be in range; indices kept elsewhere don't move along.
void PathNodeGroup::RemoveNode(int index) {
    for (PathNode& node : _pathNodes) {
        std::erase_if(node._nodeLinkData, [&](const NodeLink& link) { return link._linkToNodeId == index; });
        for (NodeLink& link : node._nodeLinkData) link._linkToNodeId -= link._linkToNodeId > index;
    }
    _pathNodes.erase(_pathNodes.begin() + index);
}

void PathNodeGroup::SetHeadNode(int index) {
    for (int i = 0; i < int(_pathNodes.size()); ++i) _pathNodes[size_t(i)]._isHeadNode = i == index;
}

// The reference holds only until links are added to this node or the list of nodes changes.
NodeLink& PathNodeGroup::MakeLink(int from, int to) {
    auto& links = _pathNodes.at(size_t(from))._nodeLinkData;
    const auto present =
        std::find_if(links.begin(), links.end(), [&](const NodeLink& l) { return l._linkToNodeId == to; });
    return present != links.end() ? *present : links.emplace_back(NodeLink{to});
}
