namespace LocalServer;

/// <summary>What one connection asks for and the world hasn't done yet. Only the thread that reads the connection may post.</summary>
sealed class Inbox(World world)
{
    /// <summary>A client's login asks for some hundred things. Whoever has this many waiting would hold up all others.</summary>
    const int Most = 2000;

    /// <summary>The number of the last request that came. They are numbered from 1.</summary>
    long posted;

    /// <summary>The number of the last request that was done.</summary>
    long done;

    /// <exception cref="IOException">Too much is waiting already; that ends the connection.</exception>
    public void Post(Action request)
    {
        long number = ++posted;
        if (number - Volatile.Read(ref done) > Most)
            throw new IOException("The client asks without waiting for answers.");

        world.Post(() =>
        {
            // The number is set, not increased, since a request that could not be saved is done a second time.
            Volatile.Write(ref done, number);
            request();
        });
    }
}
