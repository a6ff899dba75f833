namespace Plorn;

/// <summary>What one channel needs to sign in.</summary>
public sealed class SDKAuthInitparameter
{
    public AuthPlatform Platform { get; set; }
    public string? Udid { get; set; }
    public string? IsoCountryCode { get; set; }
    public string? AppId { get; set; }

    /// <summary>The name for the anonymous channel; the game passes the device id.</summary>
    public string? Account { get; set; }
    public string? Password { get; set; }

    /// <summary>Google's client id.</summary>
    public string? AppKey { get; set; }

    /// <summary>Facebook's permissions, joined by semicolons.</summary>
    public string? Permissions { get; set; }

    public string? MailAddress { get; set; }
    public string Phone { get; set; } = "";

    /// <summary>The code that was sent to the mail address or phone.</summary>
    public string Code { get; set; } = "";

    /// <summary>Passed on when a mail address is bound.</summary>
    public string BoundSns { get; set; } = "";

    public bool InitSuccess { get; set; }
}
