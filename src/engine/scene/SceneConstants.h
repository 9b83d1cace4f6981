#pragma once

#include <QLatin1StringView>

namespace ZOR {

/// The object types that the engine itself looks for. Node kinds bring numbers of their own, and may share one.
constexpr unsigned int kAnyObjectType = 0;
constexpr unsigned int kMultiSelType = 1;
constexpr unsigned int kViewportType = 12;
constexpr unsigned int kNodeType = 13;
constexpr unsigned int kImageEntityType = 14;
/// Object types and type ids stay below this.
constexpr unsigned int kTypeLimit = 128;

/// Bits of a factory's capability mask.
constexpr unsigned int kCanDelete = 32;
constexpr unsigned int kCanFocus = 128;

constexpr unsigned int kRootObjectId = 2222222222U;
constexpr unsigned int kSelectionId = 2000000000U;
constexpr unsigned int kDefaultViewportId = 2000000002U;

/// The values of the scene manager's "loadstate" property.
enum ELoadState : int { kNoScene = 0, kSceneLoading = 1, kSceneLoaded = 2 };

/// The name that stands for no object.
constexpr QLatin1StringView kNoObjectName("NONE");
/// A creation map that holds this key asks the factory for a fresh name.
constexpr QLatin1StringView kFreshObjectKey("init");

/// How deep objects may nest in a project file, and how many links long a running chain may be. Both are
/// followed by recursion, so a file must not be able to choose them.
constexpr int kMaxNesting = 256;

} // namespace ZOR
