using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;

/// <summary>Validates a server's certificate. Despite the name, it doesn't bypass the check.</summary>
public sealed class BypassCertificate(string host)
{
    /// <summary>Returns true if the certificate names the host, is currently valid and chains to a root that this machine trusts.</summary>
    /// <param name="certificateData">In DER or PEM format.</param>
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
