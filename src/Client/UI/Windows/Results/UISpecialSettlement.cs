namespace Dizi.UI;

/// <summary>The result of a special level. It leads back to the list of chapters.</summary>
public sealed class UISpecialSettlement : SettlementWindow
{
    bool clickImproveWay;

    protected override void FollowUp()
    {
        BackToMainUI();
        if (!clickImproveWay) WndMgr.Show<UISpecialLevelChapter>();
        clickImproveWay = false;
        FlyLoot();
        RestoreOverview();
    }

    protected override void Improve(ImproveWay way)
    {
        clickImproveWay = true;
        base.Improve(way);
    }

    protected override void PrepareFor(ImproveWay way)
    {
        base.PrepareFor(way);
        GameLevelMgr.I.gameLevel.IsLevelSpecialReady |= way == ImproveWay.Draw;
    }
}
