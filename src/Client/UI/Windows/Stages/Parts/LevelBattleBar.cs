namespace Dizi.UI;

public sealed partial class UILevel
{
    [PopupField("Root/BattleIn")] LevelBattleBar battleBar;
}

/// <summary>
/// The controls shown during a fight. If the main menu stays visible, the buttons at the bottom and the battlefield move up above it.
/// </summary>
public sealed class LevelBattleBar(SceneObject root) : LevelPart(root)
{
    const float MainMenuHeight = 200;
    const string MenuHintShownKey = "ToldOfMenuInFights";

    (RectTransform Node, Vector2 Place)[] aboveMainMenu = [];

    public void CheckUpdateMenuRootSwitch()
    {
        float room = Window.KeepsMainMenu ? MainMenuHeight : 0;
        foreach (var (node, place) in aboveMainMenu) node.AnchoredPosition = place + new Vector2(0, room);
        FightingCamController.I.menuHeight = room;
        UIMainPopup.I?.SetMenuRootState(Window.KeepsMainMenu);
    }

    public override void OnFight()
    {
        CheckUpdateMenuRootSwitch();

        if (!Window.KeepsMainMenu || GamePlayerPrefs.GetBoolByRole(MenuHintShownKey)) return;

        GamePlayerPrefs.SetByRole(MenuHintShownKey, true);
        FloatTips.FloatKey("Level_fight_goes_on");
    }

    protected override void OnLoad()
    {
        string[] foot = ["Layout", "Speed", "Auto"];
        aboveMainMenu = [.. foot.Select(rootObj.Get<RectTransform>).Select(node => (node, node.AnchoredPosition))];
        rootObj.Child("Speed").OnClick(UIHelper.UnopenTips);
    }
}
