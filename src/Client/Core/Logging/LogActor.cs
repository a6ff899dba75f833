using System.Collections.Concurrent;
using System.Text;
using Net.Common;

namespace Logger;

/// <summary>One connected log viewer. It gets each line after "I,", "W," or "E,", and may send commands back.</summary>
sealed class LogActor : IHandlerMessage
{
    static readonly ConcurrentDictionary<string, LogActor> s_Actors = [];

    readonly ConcurrentQueue<string> m_Queue = [];
    IConnection? m_Conn;
    string m_Key = "";

    public static void Broadcast(LogLevel level, string text)
    {
        if (s_Actors.IsEmpty) return;

        char mark = level switch
        {
            LogLevel.Error or LogLevel.Exception => 'E',
            LogLevel.Warning => 'W',
            _ => 'I',
        };
        byte[] body = Encoding.UTF8.GetBytes($"{mark},{text}");
        foreach (var (_, actor) in s_Actors) actor.m_Conn?.Send(body);
    }

    public static void LoadMessages(List<string> list)
    {
        foreach (var (_, actor) in s_Actors)
            while (actor.m_Queue.TryDequeue(out string? command))
                list.Add(command);
    }

    public void HandleInitialize(IConnection conn)
    {
        (m_Conn, m_Key) = (conn, $"{conn.EndPoint}");
        s_Actors[m_Key] = this;
    }

    public void Handle(byte[] message) => m_Queue.Enqueue(Encoding.UTF8.GetString(message));

    /// <summary>A viewer that came back from the same address keeps its new entry.</summary>
    public void HandleClose() => s_Actors.TryRemove(new(m_Key, this));

    public void HandleConnected(bool v) { }
    public void HandleDisconnected() { }
}
