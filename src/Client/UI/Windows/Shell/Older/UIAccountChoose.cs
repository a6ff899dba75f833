namespace Dizi.UI;

/// <summary>Invites the player to link the account.</summary>
public sealed class UIAccountChoose : SettingWindow
{
    protected override void OnLoad() => Bind("Root/Button", () => ShellWindows.Open<UIAccountConnect>());
}

/// <summary>Tells what a linked account is good for. It links nothing itself.</summary>
public sealed class UIAccountConnect : SettingWindow;
