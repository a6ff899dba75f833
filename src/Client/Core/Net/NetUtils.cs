using System.Net;
using System.Net.NetworkInformation;
using System.Net.Sockets;
using System.Security.Cryptography;
using System.Text;
using Helper;

namespace Skeln;

/// <summary>Helpers for sockets, addresses and bytes in text form.</summary>
public static class NetUtils
{
    /// <summary>Checks the state of the socket without blocking.</summary>
    public static bool IsSocketConnected(Socket? socket)
    {
        if (socket == null) return false;

        try
        {
            // A readable socket without data was closed by the peer, unless the receiving thread has just read the data. So check twice.
            bool isClosedByPeer = IsClosedByPeer(socket) && IsClosedByPeer(socket);
            return !isClosedByPeer && socket.Connected;
        }
        catch (Exception error) when (error is ObjectDisposedException or SocketException)
        {
            return false;
        }
    }

    /// <summary>Whether the address uses HTTPS or is on this machine. Only such addresses may provide keys or code.</summary>
    public static bool IsSecureAddress(string? url)
    {
        if (!Uri.TryCreate(url, UriKind.Absolute, out var address)) return false;

        return address.Scheme == Uri.UriSchemeHttps || (address.Scheme == Uri.UriSchemeHttp && address.IsLoopback);
    }

    /// <summary>Returns text like "[0A, FF]", or an empty string for null or if the base isn't 2, 10 or 16.</summary>
    public static string ByteArray2String(byte[]? data, int toBase)
    {
        if (data == null || FormatOf(toBase) is not { } format) return "";

        return $"[{string.Join(", ", data.Select(value => value.ToString(format)))}]";
    }

    /// <summary>Parses text like "0A, FF". Empty items are 0. Returns an empty array if the base isn't 2, 10 or 16.</summary>
    public static byte[] String2ByteArray(string str, int fromBase)
    {
        if (FormatOf(fromBase) == null) return [];

        string[] items = str.Split(',', StringSplitOptions.TrimEntries);
        return Array.ConvertAll(items, item => item == "" ? (byte)0 : Convert.ToByte(item, fromBase));
    }

    /// <summary>Returns hexadecimal digits, or an empty string if there is no address.</summary>
    public static string GetMacAddress() => NetworkInterface.GetAllNetworkInterfaces()
        .Where(adapter => adapter.Description == "en0" || HasPhysicalAddress(adapter))
        .Select(adapter => $"{adapter.GetPhysicalAddress()}")
        .FirstOrDefault("");

    /// <summary>Returns this machine's first IPv4 address that starts with 172 or 192, or else "0.0.0.0".</summary>
    public static string GetIPAddress() => LocalAddresses().FirstOrDefault(BeginsWith172Or192, "0.0.0.0");

    public static string GetMd5(string str) => Convert.ToHexString(MD5.HashData(Encoding.UTF8.GetBytes(str)));

    /// <summary>Returns the first IPv6 address of a host name, or else its last IPv4 address. Null if the name is unknown.</summary>
    public static IPAddress? ParseIpAddressV6(string address)
    {
        var found = NetHelper.Resolve(address);
        return found.FirstOrDefault(candidate => candidate.AddressFamily == AddressFamily.InterNetworkV6) ?? found.LastOrDefault();
    }

    /// <summary>
    /// Returns the IPv4 addresses of this machine, except for loopback. They are read from the network adapters, since resolving the
    /// machine's own name can block for several seconds.
    /// </summary>
    internal static IEnumerable<string> LocalAddresses() => NetworkInterface.GetAllNetworkInterfaces()
        .Where(adapter => adapter.OperationalStatus == OperationalStatus.Up)
        .SelectMany(adapter => adapter.GetIPProperties().UnicastAddresses)
        .Select(entry => entry.Address)
        .Where(address => address.AddressFamily == AddressFamily.InterNetwork && !IPAddress.IsLoopback(address))
        .Select(address => $"{address}");

    internal static bool BeginsWith172Or192(string address) => address.StartsWith("172.") || address.StartsWith("192.");

    static bool HasPhysicalAddress(NetworkInterface adapter) =>
        adapter.GetPhysicalAddress().GetAddressBytes().Any(value => value != 0);

    static bool IsClosedByPeer(Socket socket) => socket.Poll(0, SelectMode.SelectRead) && socket.Available == 0;

    static string? FormatOf(int numberBase) => numberBase switch
    {
        2 => "B8",
        10 => "D",
        16 => "X2",
        _ => null,
    };
}
