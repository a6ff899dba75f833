using System.Net;
using System.Net.NetworkInformation;
using System.Net.Sockets;
using System.Security.Cryptography;
using System.Text;
using Helper;

namespace Skeln;

/// <summary>Small helpers around sockets, addresses and bytes written as text.</summary>
public static class NetUtils
{
    /// <summary>Asks the system, without waiting.</summary>
    public static bool IsSocketConnected(Socket? socket)
    {
        if (socket == null) return false;

        try
        {
            // Readable with nothing to read is the peer's close, unless the receive thread has just taken the bytes: so ask twice.
            bool isClosedByPeer = IsDrained(socket) && IsDrained(socket);
            return !isClosedByPeer && socket.Connected;
        }
        catch (Exception error) when (error is ObjectDisposedException or SocketException)
        {
            return false;
        }
    }

    /// <summary>What names keys or hands out code may come only over HTTPS, or from this machine.</summary>
    public static bool IsSecureAddress(string? url)
    {
        if (!Uri.TryCreate(url, UriKind.Absolute, out var address)) return false;

        return address.Scheme == Uri.UriSchemeHttps || (address.Scheme == Uri.UriSchemeHttp && address.IsLoopback);
    }

    /// <summary>Writes "[0A, FF]". Empty for a base other than 2, 10 and 16.</summary>
    public static string ByteArray2String(byte[]? data, int toBase)
    {
        if (data == null || FormatOf(toBase) is not { } format) return "";

        return $"[{string.Join(", ", data.Select(value => value.ToString(format)))}]";
    }

    /// <summary>Reads "0A, FF"; an empty item is 0. Empty for a base other than 2, 10 and 16.</summary>
    public static byte[] String2ByteArray(string str, int fromBase)
    {
        if (FormatOf(fromBase) == null) return [];

        string[] items = str.Split(',', StringSplitOptions.TrimEntries);
        return Array.ConvertAll(items, item => item == "" ? (byte)0 : Convert.ToByte(item, fromBase));
    }

    /// <summary>Twelve hexadecimal digits, or empty.</summary>
    public static string GetMacAddress() => NetworkInterface.GetAllNetworkInterfaces()
        .Where(adapter => adapter.Description == "en0" || HasPhysicalAddress(adapter))
        .Select(adapter => $"{adapter.GetPhysicalAddress()}")
        .FirstOrDefault("");

    /// <summary>This machine's first address that begins with 172 or 192, as those at home mostly do; else "0.0.0.0".</summary>
    public static string GetIPAddress() => LocalAddresses().FirstOrDefault(BeginsWith172Or192, "0.0.0.0");

    public static string GetMd5(string str) => Convert.ToHexString(MD5.HashData(Encoding.UTF8.GetBytes(str)));

    /// <summary>The first of a name's addresses of version 6, else the last of all.</summary>
    public static IPAddress? ParseIpAddressV6(string address)
    {
        var found = NetHelper.Resolve(address);
        return found.FirstOrDefault(candidate => candidate.AddressFamily == AddressFamily.InterNetworkV6) ?? found.LastOrDefault();
    }

    /// <summary>
    /// Of version 4. The adapters know them at once; where the machine's own name isn't known to itself, a search for that may wait for
    /// many seconds for an answer from a network that has none.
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

    static bool IsDrained(Socket socket) => socket.Poll(0, SelectMode.SelectRead) && socket.Available == 0;

    static string? FormatOf(int numberBase) => numberBase switch
    {
        2 => "B8",
        10 => "D",
        16 => "X2",
        _ => null,
    };
}
