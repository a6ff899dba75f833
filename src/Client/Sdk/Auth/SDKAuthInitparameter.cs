namespace Plorn;

/// <summary>Parameters for signing in with a channel.</summary>
public sealed class SDKAuthInitparameter
{
    public AuthPlatform Platform { get; set; }
    public string? Udid { get; set; }
    public string? IsoCountryCode { get; set; }
    public string? AppId { get; set; }

    /// <summary>User name for the anonymous channel. The game uses the device id, or a name that begins with it.</summary>
    public string? Account { get; set; }
    public string? Password { get; set; }

    /// <summary>Google's client id.</summary>
    public string? AppKey { get; set; }

    /// <summary>Facebook's permissions, separated by semicolons.</summary>
    public string? Permissions { get; set; }

    public string? MailAddress { get; set; }
    public string Phone { get; set; } = "";

    /// <summary>The code sent to the email address or phone.</summary>
    public string Code { get; set; } = "";

    /// <summary>Forwarded to the platform when an email address is linked.</summary>
    public string BoundSns { get; set; } = "";

    public bool InitSuccess { get; set; }
}
