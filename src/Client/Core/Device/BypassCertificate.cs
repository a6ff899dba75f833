using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;

/// <summary>Judges a download server's certificate. Despite its name it lets nothing pass that the system wouldn't.</summary>
public sealed class BypassCertificate(string host)
{
    /// <summary>True if it names the host, is valid now and leads to a root that this machine trusts.</summary>
    /// <param name="certificateData">In DER form.</param>
    public bool ValidateCertificate(byte[] certificateData)
    {
        try
        {
            using var certificate = X509CertificateLoader.LoadCertificate(certificateData);
            using var chain = new X509Chain { ChainPolicy = { RevocationMode = X509RevocationMode.NoCheck } };
            return certificate.MatchesHostname(host) && chain.Build(certificate);
        }
        catch (CryptographicException)
        {
            return false;
        }
    }
}
