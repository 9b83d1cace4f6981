#pragma once

namespace test {

/// While it lives, the look-up of "slow.example" gets no answer. There can be one at a time.
class CSilentNameServer
{
public:
    CSilentNameServer();
    ~CSilentNameServer();

    /// Whether anybody has waited for it.
    bool wasAsked() const;
};

} // namespace test
