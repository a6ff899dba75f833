using System.Collections.Concurrent;
using System.Text;
using Net.Common;

namespace Logger;

/// <summary>A connected log viewer. It receives each line prefixed with "I,", "W," or "E,", and can send commands.</summary>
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

    /// <summary>Removes this viewer, unless another one has since connected from the same address.</summary>
    public void HandleClose() => actors.TryRemove(new(key, this));

    public void HandleConnected(bool success) { }
    public void HandleDisconnected() { }
}
