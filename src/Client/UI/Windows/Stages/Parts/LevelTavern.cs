using LevelGameData = Dizi.Game.Data.LevelGameData;

namespace Dizi.UI;

public sealed partial class UILevel
{
    [PopupField("Root/Battle/Tavern_button")] LevelTavern tavern;
}

/// <summary>Button for the tavern. At a boss's stage, a tip shows after how many draws a five-star hero is certain.</summary>
public sealed class LevelTavern(SceneObject root) : LevelPart(root)
{
    const int LastTipsEra = 10;

    [PopupField("Tips_di")] SceneObject tavernBtnTips;
    [PopupField("Tips_di/txt")] Text tavernBtnTipsTx;
    [PopupField("Red_node")] SceneObject redIconTavern;

    /// <summary>Whether this stage has a boss and hasn't been won yet.</summary>
    static bool HasUnbeatenBoss => CH<CLevel>.I(LevelGameData.I.CurrGameLevel)?.AwardKind == AwardKind.Boss;

    public override void OnPreparing()
    {
        rootObj.Active = MenuOepnUtils.CheckFuncOpenState("City_Tavern");
        int era = TaskGameData.I.EraTaskData?.curID ?? 0;
        tavernBtnTips.Active = HasUnbeatenBoss && era <= LastTipsEra;
        UpdateTavernBtnTips();
        UpdateTavernRedIcon();
    }

    protected override void OnLoad() => rootObj.OnClick(() => HeroUtils.OpenTavern());

    protected override void OnShown() => Every(1, UpdateTavernRedIcon);

    void UpdateTavernRedIcon() => redIconTavern.Active = CityRedDots.InTavern();

    [PopupEvent(TEventType.OnHeroLotteryAck)]
    void UpdateTavernBtnTips() => tavernBtnTipsTx.Value = LocalizationMgr.Format("Golden_hero_gain_Guarantee2", LPlayer.I.NextStarTimes);
}
