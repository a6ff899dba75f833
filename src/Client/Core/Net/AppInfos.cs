/// <summary>Identity of this game, with the addresses and keys of the current environment from <see cref="BuildSettings"/>.</summary>
public sealed class AppInfos : AppInfo
{
    /// <summary>Registers an instance, unless there is one already.</summary>
    public static void CheckInstance() => appInfo ??= new AppInfos();

    public override int otaEnvType { get; set; }

    public EnvironmentType entranceType => otaEnvType >= 1 ? (EnvironmentType)otaEnvType : EnvironmentType.Gold;

    public override string env => entranceType switch
    {
        EnvironmentType.Beta => "beta",
        EnvironmentType.Dev => "dev",
        _ => "gold",
    };

    public override string gameID => "j6";
    public override string version => App.Version;
    public override string clientId => $"client_id={gameID}:{version}";
    public override string bundleID => BuildSettings.Get("bundle_id");
    public override string eveUrl => BuildSettings.Get("eve_url");
    public override string payEveUrl => BuildSettings.Get("pay_eve_host", env);
    public override string entranceUrl => BuildSettings.Get("entrance", env);
    public override string clientKey => BuildSettings.Get("client_key", env);
}
