namespace Skeln;

public enum EnvironmentType { None, Beta, Dev, Gold }

/// <summary>Identity of this application and addresses of its services. All texts are null until an instance is registered.</summary>
public abstract class AppInfo
{
    public static AppInfo? appInfo { get; set; }

    public static string? GameID => appInfo?.gameID;
    public static string? Version => appInfo?.version;
    public static string? BundleID => appInfo?.bundleID;
    public static string? EveUrl => appInfo?.eveUrl;
    public static string? PayEveUrl => appInfo?.payEveUrl;
    public static string? EntranceUrl => appInfo?.entranceUrl;
    public static string? Env => appInfo?.env;
    public static string? ClientKey => appInfo?.clientKey;
    public static string? ClientID => appInfo?.clientId;

    /// <summary>Chosen by the launch link or in the developer tools. <see cref="EnvironmentType.None"/> means production.</summary>
    public static EnvironmentType OtaEntranceType
    {
        get => (EnvironmentType)(appInfo?.otaEnvType ?? 0);
        set => appInfo?.otaEnvType = (int)value;
    }

    public abstract string gameID { get; }
    public abstract string version { get; }
    public abstract string bundleID { get; }
    public abstract string eveUrl { get; }
    public abstract string payEveUrl { get; }
    public abstract string entranceUrl { get; }
    public abstract string env { get; }
    public abstract string clientKey { get; }
    public abstract string clientId { get; }
    public abstract int otaEnvType { get; set; }
}
