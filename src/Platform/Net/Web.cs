using System.Security.Cryptography.X509Certificates;

namespace Platform;

public static class Web
{
    public static Loading<WebReply> Get(string address, float timeout = 15, Dictionary<string, string>? headers = null) => null!;
    public static Loading<WebReply> Post(string address, Dictionary<string, string> form, float timeout = 15, Dictionary<string, string>? headers = null) => null!;
    public static Func<X509Certificate2, bool>? AcceptCertificate { get; set; }
}

public sealed class WebReply
{
    public int Status => default;
    public byte[] Bytes => null!;
    public string Text => null!;
}
