namespace Dizi.UI;

public sealed partial class UILevel
{
    [PopupField("Root/BattleIn")] LevelBattleBar battleBar;
}

/// <summary>The foot of the screen in a fight. Where the main menu stays, it stands above that, and so does the fight.</summary>
public sealed class LevelBattleBar(SceneObject root) : LevelPart(root)
{
    const float MainMenuHeight = 200;
    const string ToldOfMenuKey = "ToldOfMenuInFights";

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

        // The menu has never been there in a fight before, so the player reads once what it is for.
        if (!Window.KeepsMainMenu || GamePlayerPrefs.GetBoolByRole(ToldOfMenuKey)) return;

        GamePlayerPrefs.SetByRole(ToldOfMenuKey, true);
        FloatTips.FloatKey("Level_fight_goes_on");
    }

    protected override void OnLoad()
    {
        string[] foot = ["Layout", "Speed", "Auto"];
        aboveMainMenu = [.. foot.Select(rootObj.Get<RectTransform>).Select(node => (node, node.AnchoredPosition))];
        rootObj.Child("Speed").OnClick(UIHelper.UnopenTips);
    }
}
