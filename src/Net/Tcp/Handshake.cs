using System.Net.Sockets;
using Helper;
using Net.Common;

namespace Net.Tcp.Common;

/// <summary>
/// The key exchange over TCP, with a length prefix before each of its two messages. It never reads into the frames that follow.
/// </summary>
static class Handshake
{
    /// <summary>The size of a message encrypted with a 16,384-bit key.</summary>
    const int MaxOfferSize = 2048;

    /// <returns>The connection key.</returns>
    public static byte[] AsClient(Socket socket, string rsaPub, int milliseconds)
    {
        using var stream = Open(socket, milliseconds);
        Write(stream, AesKeyIV.Offer(rsaPub, out byte[] clientKey));
        return AesKeyIV.Accept(clientKey, Read(stream, AesKeyIV.KeyIVLen));
    }

    /// <returns>The connection key.</returns>
    public static byte[] AsServer(Socket socket, string rsaKey, int milliseconds)
    {
        using var stream = Open(socket, milliseconds);
        Write(stream, AesKeyIV.Answer(rsaKey, Read(stream, MaxOfferSize), out byte[] key));
        return key;
    }

    static NetworkStream Open(Socket socket, int milliseconds)
    {
        socket.NoDelay = true;
        return new NetworkStream(socket) { ReadTimeout = milliseconds };
    }

    static void Write(Stream stream, byte[] message) => stream.Write([.. NetHelper.ToBytes(message.Length), .. message]);

    static byte[] Read(Stream stream, int maxLength)
    {
        byte[] head = new byte[NetHelper.PackHeadSize];
        stream.ReadExactly(head);
        int length = NetHelper.ToInt32(head, 0);
        if (length < 0 || length > maxLength) throw AesKeyIV.WrongLength(length);

        byte[] message = new byte[length];
        stream.ReadExactly(message);
        return message;
    }
}
