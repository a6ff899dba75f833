using System.Buffers.Binary;
using System.Diagnostics;
using System.Net;
using System.Net.Sockets;

namespace Helper;

/// <summary>Helpers for addresses, ports and the little-endian integers of the wire format.</summary>
public static class NetHelper
{
    public const int PackHeadSize = 4;
    public const int MaxFrameSize = 64 << 20;

    public const byte CCC_Compress = 128;
    public const byte CCC_Crypto = 64;
    public const byte CCC_Crc = 32;
    public const byte CCC_All = CCC_Compress | CCC_Crypto | CCC_Crc;

    static readonly int[] probeMilliseconds = [500, 2000, 30_000];

    public static byte[] ToBytes(int value) => [(byte)value, (byte)(value >> 8), (byte)(value >> 16), (byte)(value >> 24)];

    public static void ToBytes(int value, Span<byte> into) => BinaryPrimitives.WriteInt32LittleEndian(into, value);

    public static int ToInt32(byte[] bytes, int offset) => BinaryPrimitives.ReadInt32LittleEndian(bytes.AsSpan(offset));

    /// <summary>Parses a literal address, or returns the first one that the name resolves to.</summary>
    public static IPAddress? ParseIpAddressV6(string address) => Resolve(address).FirstOrDefault();

    /// <summary>
    /// If the name has several addresses, returns the first to answer on the port, or null if none does. Tries all with a short timeout
    /// first, then with longer ones.
    /// </summary>
    public static IPAddress? ParseIpAddressV6(string address, int port)
    {
        var found = Resolve(address);
        if (found is [var only]) return only;

        return probeMilliseconds.SelectMany(timeout => found.Where(candidate => Reachable(candidate, port, timeout))).FirstOrDefault();
    }

    /// <summary>All addresses of a name; none when it is unknown.</summary>
    public static IPAddress[] Resolve(string address)
    {
        if (IPAddress.TryParse(address, out var literal)) return [literal];

        try
        {
            return Dns.GetHostAddresses(address);
        }
        catch (Exception error) when (error is SocketException or ArgumentException)
        {
            Log.Warning($"Can't resolve {address}: {error.Message}");
            return [];
        }
    }

    /// <param name="timeout">In milliseconds.</param>
    public static bool Reachable(IPAddress addr, int port, int timeout)
    {
        var watch = Stopwatch.StartNew();
        bool reached = false;
        try
        {
            using var socket = new Socket(addr.AddressFamily, SocketType.Stream, ProtocolType.Tcp);
            Dial(socket, new IPEndPoint(addr, port), timeout);
            reached = true;
        }
        catch (SocketException error)
        {
            Log.Warning(error.Message);
        }

        Log.Info($"Reachable : {addr}:{port} {reached} in {watch.ElapsedMilliseconds}ms timeout {timeout}ms");
        return reached;
    }

    public static bool PortInUse(int port)
    {
        try
        {
            using var listener = new TcpListener(IPAddress.Loopback, port);
            listener.Start();
            return false;
        }
        catch (SocketException)
        {
            return true;
        }
    }

    /// <summary>Calls <paramref name="open"/> with the wanted port, or with 0 for any free one if that port is taken.</summary>
    public static T OpenAt<T>(int wantedPort, Func<int, T> open)
    {
        try
        {
            return open(wantedPort);
        }
        catch (SocketException) when (wantedPort != 0)
        {
            Log.Info($"Port {wantedPort} is in use.");
            return open(0);
        }
    }

    /// <summary>Listens for connections from this machine only, on any free port if the wanted one is taken.</summary>
    public static TcpListener Listen(int wantedPort) => OpenAt(wantedPort, port =>
    {
        var listener = new TcpListener(IPAddress.Loopback, port);
        listener.Start();
        return listener;
    });

    internal static void Dial(Socket socket, IPEndPoint server, int milliseconds)
    {
        using var patience = new CancellationTokenSource(milliseconds);
        try
        {
            socket.ConnectAsync(server, patience.Token).AsTask().GetAwaiter().GetResult();
        }
        catch (OperationCanceledException)
        {
            throw new SocketException((int)SocketError.TimedOut);
        }
    }

    /// <summary>Whether the exception means a broken link, a socket closed by another thread or a failed key exchange.</summary>
    internal static bool IsLinkFailure(Exception error) => error is SocketException or IOException or ObjectDisposedException;

    internal static void StartThread(string name, ThreadStart work) => new Thread(work) { Name = name, IsBackground = true }.Start();
}
