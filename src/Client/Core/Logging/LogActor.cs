using System.Collections.Concurrent;
using System.Text;
using Net.Common;

namespace Logger;

/// <summary>One connected log viewer. It gets each line after "I,", "W," or "E,", and may send commands back.</summary>
sealed class LogActor : IHandlerMessage
{
    static readonly ConcurrentDictionary<string, LogActor> actors = [];

    readonly ConcurrentQueue<string> queue = [];
    IConnection? conn;
    string key = "";

    public static void Broadcast(LogLevel level, string text)
    {
        if (actors.IsEmpty) return;

        char mark = level switch
        {
            LogLevel.Error or LogLevel.Exception => 'E',
            LogLevel.Warning => 'W',
            _ => 'I',
        };
        byte[] body = Encoding.UTF8.GetBytes($"{mark},{text}");
        foreach (var (_, actor) in actors) actor.conn?.Send(body);
    }

    public static void LoadMessages(List<string> list)
    {
        foreach (var (_, actor) in actors)
        {
            while (actor.queue.TryDequeue(out string? command))
                list.Add(command);
        }
    }

    public void HandleInitialize(IConnection conn)
    {
        this.conn = conn;
        key = $"{conn.EndPoint}";
        actors[key] = this;
    }

    public void Handle(byte[] message) => queue.Enqueue(Encoding.UTF8.GetString(message));

    /// <summary>Forgets the viewer. One that came back from the same address keeps its new entry.</summary>
    public void HandleClose() => actors.TryRemove(new(key, this));

    public void HandleConnected(bool success) { }
    public void HandleDisconnected() { }
}
