#pragma once

#include "nodes/BuiltInTypes.h"
#include "support/engine/TestEngine.h"

namespace test {

/// A test engine that knows every built-in type.
class CNodeScene : public CTestEngine
{
public:
    CNodeScene() : CTestEngine(ZOR::builtInTypes()) {}
};

} // namespace test
