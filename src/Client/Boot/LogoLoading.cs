namespace Script.Logo;

[Later("Boot")]
public static class LogoLoading
{
    public static LoginProgress LoginProgress { get; set; }
}

public enum LoginProgress { None, EntranceFetched, GatewayConnected, AuthSucceed, GameServerLoginSucceed }
