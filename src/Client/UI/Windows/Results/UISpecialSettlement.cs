namespace Dizi.UI;

/// <summary>The result of a special level. It leads back to the list of chapters.</summary>
public sealed class UISpecialSettlement : SettlementWindow
{
    bool _clickImproveWay;

    protected override int LootOfLoss(int earned, int paid, bool limitReached) => paid;

    protected override void FollowUp()
    {
        BackToMainUI();
        if (!_clickImproveWay) WndMgr.Show<UISpecialLevelChapter>();
        _clickImproveWay = false;
        FlyLoot();
        RestoreOverview();
    }

    protected override void Improve(ImproveWay way)
    {
        _clickImproveWay = true;
        base.Improve(way);
    }

    protected override void PrepareFor(ImproveWay way)
    {
        base.PrepareFor(way);
        GameLevelMgr.I.gameLevel.IsLevelSpecialReady |= way == ImproveWay.Draw;
    }
}
