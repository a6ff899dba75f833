namespace Logic;

public enum SDKLoginType { Unknown, Facebook, Apple, GooglePlusV3, HuaweiHms, OpenWeixin, Anonymous = 7 }

/// <summary>
/// Converts between the three types that identify a sign-in channel: the game server's string, the game's enum and the service platform's.
/// </summary>
public static class LoginAuthType
{
    public const string Anonymous = "anonymous";
    public const string Facebook = "facebook";
    public const string GooglePlusV3 = "googleplusv3";
    public const string Apple = "apple";

    public static SDKLoginType GetSDKLoginType(string? authType) => authType switch
    {
        Facebook => SDKLoginType.Facebook,
        Apple => SDKLoginType.Apple,
        GooglePlusV3 => SDKLoginType.GooglePlusV3,
        Anonymous => SDKLoginType.Anonymous,
        _ => SDKLoginType.Unknown,
    };

    public static string GetAuthType(SDKLoginType type) => type switch
    {
        SDKLoginType.Facebook => Facebook,
        SDKLoginType.Apple => Apple,
        SDKLoginType.GooglePlusV3 => GooglePlusV3,
        _ => Anonymous,
    };

    public static AuthPlatform GetAuthPlatform(SDKLoginType type) =>
        GetAuthType(type) == Anonymous ? AuthPlatform.Anonymous : (AuthPlatform)type;
}
