namespace LocalServer;

/// <summary>
/// Limits the number of requests that one connection can have pending. Only the thread that reads the connection may post.
/// </summary>
sealed class Inbox(World world)
{
    /// <summary>
    /// Maximum number of pending requests. Even a login sends far fewer; a client with this many would hold up all others.
    /// </summary>
    const int MaxPending = 2000;

    /// <summary>Number of the last request received, counting from 1.</summary>
    long posted;

    /// <summary>Number of the last request whose handling has begun.</summary>
    long begun;

    /// <exception cref="IOException">Too many requests are pending. This closes the connection.</exception>
    public void Post(Action request)
    {
        long number = ++posted;
        if (number - Volatile.Read(ref begun) > MaxPending)
            throw new IOException("The client sends requests without waiting for answers.");

        world.Post(() =>
        {
            // Assigned rather than incremented, since a request that couldn't be saved may run twice.
            Volatile.Write(ref begun, number);
            request();
        });
    }
}
