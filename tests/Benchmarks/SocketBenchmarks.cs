using System.Net;
using System.Net.Sockets;
using System.Security.Cryptography;
using BenchmarkDotNet.Attributes;
using Crypto;
using Net.Common;
using Net.Tcp.Client;
using Net.Tcp.Server;
using Skeln;

namespace Benchmarks;

/// <summary>
/// Sends frames over loopback, from the first send to the last arrival. The baseline is an AES stream of the class library over TCP. Times
/// are per frame.
/// </summary>
public class SocketBenchmarks
{
    const int Frames = 1000;

    readonly SemaphoreSlim arrived = new(0);
    readonly List<Action> cleanUps = [];
    byte[] body = [];
    IConnection connection = null!;
    Stream plainOut = null!;

    [Params(64, 1024, 32_768)]
    public int Size { get; set; }

    [GlobalSetup(Target = nameof(Connection))]
    public void Connect()
    {
        Log.ToConsole = false;
        body = new byte[Size];
        Rsa.Key(out string privateKey, out string publicKey);
        var server = TCPServer.Create(
            new TCPServerHandler().H(connect => connect(new Counter(arrived))), IPAddress.Loopback, 0, privateKey);
        server.SetPack(new SkelnPack());
        server.Start();

        var owner = new Counter(arrived);
        var client = TCPClient.Create(owner);
        client.SetPack(new SkelnPack());
        client.Connect("127.0.0.1", server.EndPoint.Port, publicKey, timeout: 10);
        SpinWait.SpinUntil(() => owner.Connection != null);
        connection = owner.Connection!;
        cleanUps.AddRange([client.Close, server.Stop]);
    }

    [GlobalSetup(Target = nameof(PlainStream))]
    public void ConnectPlain()
    {
        body = new byte[Size];
        using var listener = new TcpListener(IPAddress.Loopback, 0);
        listener.Start();
        var sender = new TcpClient { NoDelay = true };
        sender.Connect((IPEndPoint)listener.LocalEndpoint);

        using var aes = Aes.Create();
        aes.Padding = PaddingMode.None;
        plainOut = new CryptoStream(sender.GetStream(), aes.CreateEncryptor(), CryptoStreamMode.Write);
        var plainIn = new CryptoStream(listener.AcceptTcpClient().GetStream(), aes.CreateDecryptor(), CryptoStreamMode.Read);
        new Thread(() =>
        {
            byte[] received = new byte[Size];
            for (int count = 1; plainIn.ReadAtLeast(received, Size, throwOnEndOfStream: false) == Size; count++)
            {
                if (count % Frames == 0) arrived.Release();
            }
        })
        { IsBackground = true }.Start();
        cleanUps.Add(plainOut.Dispose);
    }

    [GlobalCleanup]
    public void Close() => cleanUps.ForEach(cleanUp => cleanUp());

    [Benchmark(Baseline = true, OperationsPerInvoke = Frames)]
    public void PlainStream()
    {
        for (int i = 0; i < Frames; i++) plainOut.Write(body, 0, body.Length);
        arrived.Wait();
    }

    [Benchmark(OperationsPerInvoke = Frames)]
    public void Connection()
    {
        for (int i = 0; i < Frames; i++) connection.Send(body);
        arrived.Wait();
    }

    sealed class Counter(SemaphoreSlim arrived) : IHandlerMessage
    {
        int count;

        public IConnection? Connection { get; private set; }

        public void HandleInitialize(IConnection conn) => Connection = conn;

        public void Handle(byte[] message)
        {
            if (++count % Frames == 0) arrived.Release();
        }

        public void HandleConnected(bool success) { }
        public void HandleDisconnected() { }
        public void HandleClose() { }
    }
}
