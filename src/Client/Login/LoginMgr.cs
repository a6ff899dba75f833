namespace Logic;

[Later("Login")]
public sealed class LoginMgr : Ins<LoginMgr>
{
    public static void ShowLogfailWindow(Action? action, Action? action1, LoginFailEnum failEnum) { }
    public static void ShowLoginFailWindow(Action? action, string title, string msg, string btn) { }

    public static bool IS_START_GAME_LOGIN { get; set; }
    public bool IsLogin => false;
    public (int serverid, long playerid) loginData => default;

    public void Init() { }
}
