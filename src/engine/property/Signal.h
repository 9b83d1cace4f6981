#pragma once

#include "engine/property/Any.h"

#include <memory>
#include <vector>

namespace ZOR {

class IPropertyBase;

/// A listener: an object and one of its members of the form `void member(const IPropertyBase* sender, CAny value)`.
struct CSignalFunction
{
    void* object;
    void (*stub)(void* object, const IPropertyBase* sender, CAny value);

    template <typename Listener, auto Member>
    static void method_stub(void* object, const IPropertyBase* sender, CAny value)
    {
        (static_cast<Listener*>(object)->*Member)(sender, std::move(value));
    }

    void operator()(const IPropertyBase* sender, CAny value) const { stub(object, sender, std::move(value)); }
};

/// One connection, shared by the signal and the listener's handles so that they may end in any order.
struct SSignalConnectionData
{
    CSignalFunction function;
    bool active = true;
};

using ConnectionRecord = std::shared_ptr<SSignalConnectionData>;

/// A property's change signal. Listeners are called at once, in connection order, on the caller's thread.
class CSignal
{
public:
    CSignal() = default;
    ~CSignal();
    Q_DISABLE_COPY_MOVE(CSignal)

    /// `link = signal.connect<&CListener::onChange>(this);` where `link` is a CSignalScopedConnection.
    template <auto Member, typename Listener>
    [[nodiscard]] ConnectionRecord connect(Listener* listener)
    {
        return append({listener, &CSignalFunction::method_stub<Listener, Member>});
    }

    /// Listeners may connect and disconnect from within their call; new ones hear this very firing.
    void invoke(const IPropertyBase* sender, const CAny& value);

private:
    ConnectionRecord append(CSignalFunction function);

    std::vector<ConnectionRecord> m_Records;
    int m_iFiringDepth = 0;
};

/// A listener's handle on a connection.
class CSignalConnection
{
public:
    CSignalConnection() = default;
    virtual ~CSignalConnection() = default;
    Q_DISABLE_COPY_MOVE(CSignalConnection)

    /// Ends the connection held so far and holds the given one.
    CSignalConnection& operator=(ConnectionRecord record);
    void disconnect();
    bool isConnected() const { return m_pRecord && m_pRecord->active; }

private:
    ConnectionRecord m_pRecord;
};

/// A handle that ends its connection when it is destroyed.
class CSignalScopedConnection : public CSignalConnection
{
public:
    ~CSignalScopedConnection() override { disconnect(); }
    using CSignalConnection::operator=;
};

} // namespace ZOR
