namespace Dizi.UI;

/// <summary>Invites the player to link the account.</summary>
public sealed class UIAccountChoose : SettingWindow
{
    protected override void OnLoad() => Bind("Root/Button", () => ShellWindows.Open<UIAccountConnect>());
}

/// <summary>Explains the advantages of a linked account. Doesn't link anything itself.</summary>
public sealed class UIAccountConnect : SettingWindow;
