using Dizi.UI;
using NextStage = Dizi.Game.Data.LevelGameData;

namespace UI;

// The four stops on the road, and the signpost to the special stages.
public sealed partial class UIGameChapter
{
    /// <summary>Includes the four stops and the milestone at the end.</summary>
    const int StagesOnRoad = 5;

    /// <summary>Called when the castle may have reached the level needed for the next stage.</summary>
    [PopupEvent(TEventType.UpdateTech)]
    [PopupEvent(TEventType.UpdateAllTechList)]
    void OnCastleUpgraded()
    {
        if (Showed && chapterObj != null && CurrentLevel > 0) RefreshChapterInfo(FirstOnRoad);
    }

    void RefreshChapterInfo(int first)
    {
        for (int stop = 1; stop < StagesOnRoad; stop++)
        {
            var node = Node($"chapter{stop}");
            var marker = node.Get<Image>(stop == 1 ? "button" : "chapter3");
            int level = first + stop - 1;
            ShowStop(node, marker, level);

            bool isWon = level < CurrentLevel;
            ShowStopAward(node.Child("Award_di"), isWon ? null : CH<CLevel>.I(level));
        }
    }

    void ShowStop(SceneObject stop, Image marker, int level)
    {
        var (picture, paper) = (level - CurrentLevel) switch
        {
            < 0 => ("state1", "cream"),
            0 => ("state2", "red"),
            _ => ("state3", "rock"),
        };
        UIHelper.SetImage(marker, $"{StageAwards.Pictures}{picture}.png", asyncMode: false);
        Theme.Recolor(stop.Get<Image>("disc"), paper);
        stop.Child("sp_di").Active = level == CurrentLevel;
        stop.Child("sp_di").OnClick(GoToBattle);
        stop.Child("Closed").Active = level > CurrentLevel;
        stop.Child("Closed").OnClick(() => FloatTips.FloatMsg(LocalizationMgr.Format("DIZI_37", level - 1)));
        stop.Get<Text>("lab").Value = $"{level}";
        ShowRequiredCastle(stop.Child("Castle"), level);
    }

    /// <summary>Shows that the castle's level is too low for the next stage, before the player starts to place soldiers.</summary>
    static void ShowRequiredCastle(SceneObject label, int level)
    {
        label.Active = level == CurrentLevel && NextStage.I.IsCityTooLow;
        label.Get<Text>("lab").Value = LocalizationMgr.Format("MainCity_Limit_Level_desc_03", NextStage.I.RequiredCityLevel);
        label.OnClick(() => PopupManager.I.ShowDialog<UILevelLimit>(new UILevelLimit.CreateData { level = level }));
    }

    static void ShowStopAward(SceneObject box, CLevel? level)
    {
        box.Active = level?.AwardKind is AwardKind.Soldier or AwardKind.GoldChest or AwardKind.SilverChest;
        if (level == null || !box.Active) return;

        bool isSoldier = level.AwardKind == AwardKind.Soldier;
        box.Child("name").Active = isSoldier;
        box.Child("mask/soldier").Active = isSoldier;
        box.Child("mask/chest").Active = !isSoldier;
        box.Child("TouchNode").OnClick(() => StageAwards.Preview(level));
        if (isSoldier)
            UICmpTools.SetSoldierPicture(box.Get<Image>("mask/soldier"), level.NewSoldier?.Picture ?? "");
        else
            UIHelper.SetImage(box.Get<Image>("mask/chest"), level.SmallChestPicture);
    }

    static void GoToBattle() => EventMgr.FireEvent(TEventType.FightBtnClick);

    void SetSpecialGate()
    {
        var gate = Node("Button_special");
        var special = SpecialLevelGameData.I;
        gate.Active = special.OpenID != 0
            && (special.CurrChapterState != SpecialAdvStateClaimed || special.NextChapterType() > 0);
        if (!gate.Active) return;

        gate.OnClick(() => WndMgr.Show<UISpecialLevelChapter>());
        gate.Child("Red").Active = special.CurrChapterState == SpecialAdvStateClaim;
        gate.Get<Text>("Title/NameTx").Value = LocalizationMgr.Get(CH<CLevelSpecialOpen>.I(special.OpenID)?.Tittle ?? "");
    }
}
