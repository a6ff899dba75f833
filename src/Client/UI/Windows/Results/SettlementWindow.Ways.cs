using UI.Utils;
using MainData = Game.Data.GameData;

namespace Dizi.UI;

public abstract partial class SettlementWindow
{
    /// <summary>The task types whose jumps lead there.</summary>
    protected enum ImproveWay { Heroes = 201, Draw = 401, Research = 710 }

    [PopupField("Root/Group_cont/Content_way")] SceneObject _improveWayRoot;

    /// <summary>Leaves the window for a screen on which the player gets stronger.</summary>
    protected virtual void Improve(ImproveWay way)
    {
        DoFightBack();
        PrepareFor(way);
        TaskUtils.GoTo((int)way);
    }

    protected virtual void PrepareFor(ImproveWay way) => GameLevelMgr.I.showCardTip |= way == ImproveWay.Draw;

    void RefreshImproveWay()
    {
        _improveWayRoot.Active = !Result.isWin;
        if (Result.isWin) return;

        var city = CUnlockConfig.GetUnlockConfigByKey("Unlock_Main_City");
        bool hasCity = city != null && MenuOepnUtils.CheckFuncCfgOpenState(city, false, false);
        bool hasHero = MainData.I.HeroData.GetHaveHeroList().Count > 0;
        ShowWay("Card", ImproveWay.Draw, whyClosed: null);
        ShowWay("Hero_up", ImproveWay.Heroes, hasHero ? null : LocalizationMgr.Get("Mercenary_list_title1"));
        ShowWay("build", ImproveWay.Research, hasCity ? null : CChapterReward.EraName((int)(city?.ChapterId ?? 0)));
    }

    void ShowWay(string name, ImproveWay way, string? whyClosed)
    {
        var card = _improveWayRoot.Child(name);
        card.Child("mask").Active = card.Child("unlock").Active = whyClosed != null;
        card.Get<Text>("unlock/txt").Value = whyClosed ?? "";
        card.OnClick(whyClosed == null ? () => Improve(way) : () => FloatTips.FloatMsg(whyClosed));
    }
}
