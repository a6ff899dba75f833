using Game.Level;
using Game.Sprite.Fight;

namespace UI;

public sealed partial class UIMainPopup
{
    [PopupField("content/Up_Top")] public HudField Field;

    /// <summary>Parent for effects of the field that are shown on the main screen.</summary>
    public Transform FieldEffectRoot => GetContentTrans();

    /// <inheritdoc cref="HudField.ShowField"/>
    public void ShowField(bool shown) => Field.ShowField(shown);

    /// <inheritdoc cref="HudField.ShowLevels"/>
    public void ShowFieldLevels() => Field.ShowLevels();

    /// <summary>Offers to skip the rest of the current level and go on to the next.</summary>
    public void ShowFightBossBtn() => Field.ShowBossButton(shown: true);

    public void HiddenFightBossBtn() => Field.ShowBossButton(shown: false);
}

/// <summary>
/// The main screen's controls during a visit to the merge field: the levels up to the boss, and the price of a soldier on the main button.
/// </summary>
public sealed class HudField(SceneObject root) : HudPart(root)
{
    [PopupField("LevelInfo/Nodes")] SceneObject nodes;
    [PopupField("LevelInfo/FightBoss")] SceneObject fightBoss;
    [PopupField("LevelInfo/FightBoss/Text")] Text fightBossText;

    /// <summary>
    /// Controls that are hidden during a visit. The alarm isn't among them, since attacks on the city can happen at any time.
    /// </summary>
    static readonly string[] surroundingControls =
    [
        "ChatButton",
        "Left_Top/BuildBtn",
        "Left_Top/VipBtn",
        "Right_Top",
        "Right_Buttom/MassAndAlliacne",
        "Right_Buttom/ChestBtn",
        "Right_Buttom/button_top",
        "Right_Buttom/ActivityBtn",
        "Right_Buttom/RankBtn",
        "Right_Buttom/MailBtn",
        "Right_Buttom/BagBtn",
        "Right_Buttom/TaskBtn",
        "Right_Buttom/button_down",
    ];

    /// <summary>Content of the main button during a visit: the price of a soldier.</summary>
    SceneObject buy = null!;
    Text price = null!;

    /// <summary>Content of the main button outside of a visit.</summary>
    SceneObject stages = null!;

    CanvasGroup[] around = [];

    static bool IsVisiting => FieldVisit.I.IsOn;

    /// <summary>Switches between the field and the chapter.</summary>
    public void ShowField(bool shown)
    {
        rootObj.Active = shown;
        Hud.Board.rootObj.Active = shown;
        buy.Active = shown;
        ShowSurroundingControls(!shown);

        Hud.TrainTab.ShowChapterOrBattle(Tab);
        Hud.TrainTab.OnTabSelected();
        ShowBossButton(shown: false);
        Hud.HeroSkills.Refresh();
        Hud.Resources.RefreshRssInfo();

        if (!shown)
        {
            Hud.HeroEvent.Stop();
            return;
        }

        ShowLevels();
        Hud.Board.Refresh();
    }

    /// <summary>Shows which levels are won, which one is played, and which are to come. Also updates the price of a soldier.</summary>
    public void ShowLevels()
    {
        int first = FieldVisit.I.FirstLevel;
        int current = LevelGameData.I.FieldLevel;
        foreach (var (i, node) in nodes.Children.Index())
        {
            int level = first + i;
            node.Active = i < FieldVisit.Levels;
            node.Child("front").Active = level < current;
            node.Child("cur").Active = level == current;
            node.Child("after").Active = level > current;
            node.Get<Text>("text").Value = level < current ? "" : $"{level}";
        }

        price.Value = UIStringUtils.ExchangeValue(GameLevelManager.I.Soldier?.Opensheet?.TrainMoney ?? 0);
    }

    public void ShowBossButton(bool shown)
    {
        fightBoss.Active = shown;
        fightBossText.Value = LocalizationMgr.Get(LevelGameData.I.IsNextBossGameLevel ? "DIZI_12" : "Field_next_level");
    }

    /// <summary>Only shows the levels and buttons on the battle tab.</summary>
    public override void OnTabSelected()
    {
        bool isInSight = IsVisiting && Tab == TRAIN;
        Hud.Board.rootObj.Active = isInSight;
        rootObj.Active = isInSight;
    }

    public override void OnContentToggled(bool isShown) => OnTabSelected();

    protected override void OnLoad()
    {
        fightBoss.OnClick(FightManager.I.FightBoss);

        var button = Hud.TrainTab.rootObj;
        buy = button.Child("Buy");
        price = buy.Get<Text>("Cost/Price");
        stages = button.Child("Selected");
        around = [.. surroundingControls.Select(path => Hud.Content.rootObj.Child(path).GetOrAdd<CanvasGroup>())];
    }

    /// <summary>Shows earned gold flying to the player's resources, unless a window or another tab covers the field.</summary>
    [PopupEvent(TEventType.Gold_Fly)]
    void OnGoldFly(Vector3 place, int amount)
    {
        if (amount <= 0 || !rootObj.Active || PopupManager.I.AnyPopup) return;

        WndMgr.GetProxy<UIObjectFly>()?.FlyVmEffect(GameCurrencyEnum.CURRENCY_GOLD, 1, ToHudPosition(place));
    }

    void ShowSurroundingControls(bool shown)
    {
        // The visit can end while another tab is shown.
        stages.Active = shown && Tab == TRAIN;
        foreach (var group in around)
        {
            group.Alpha = shown ? 1 : 0;
            group.Touchable = shown;
        }

        // Tabs that fill the screen have no room for the chat.
        Hud.SetChatMsgVisible(shown && Hud.Content.IsShown);
    }

    Vector3 ToHudPosition(Vector3 place)
    {
        var point = UIHelper.WordToScenePoint(rootObj.RectTransform, place);
        return rootObj.Transform.ToWorld(new(point, 0));
    }

    [PopupEvent(TEventType.CHANGE_SLG_OR_INNER)]
    void OnViewChanged() => OnTabSelected();

    /// <summary>Offers to leave the field when the back key is pressed and no window uses it.</summary>
    [PopupEvent(TEventType.BackKeyUnhandled)]
    void OnBackKey()
    {
        if (rootObj.Active) FieldVisit.I.ConfirmLeave(() => { });
    }
}
