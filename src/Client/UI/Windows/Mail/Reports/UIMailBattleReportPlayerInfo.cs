namespace UI;

/// <summary>One side of a fight, with its leader, its result, its initial power and its losses.</summary>
public sealed class UIMailBattleReportPlayerInfo(SceneObject root) : UIWidgetBase(root)
{
    const float MinBarShare = .3f;

    [PopupField("head")] SceneObject head;
    [PopupField("attackIcon")] SceneObject attackIcon;
    [PopupField("defendIcon")] SceneObject defendIcon;
    [PopupField("winMark")] SceneObject winMark;
    [PopupField("loseMark")] SceneObject loseMark;
    [PopupField("line/name")] SkelnRichText nameText;
    [PopupField("line/position")] PosText place;
    [PopupField("line/slider")] Slider bar;
    [PopupField("line/power/Text")] Text powerText;
    [PopupField("line/loss/Text")] Text lossText;
    [PopupField("line/troops")] SceneObject troops;
    [PopupField("line/troops/Text")] Text troopCount;

    Vector2 fullBarSize;

    /// <param name="strongest">Power represented by a bar of full length.</param>
    public void InitData(ReportSide side, bool isAttacker, bool hasWon, long strongest)
    {
        ReportPortraits.Show(head, side.Leader);
        nameText.Value = MailFormatter.GetHisBattlePlayerTitle(side.Leader, isNeedUnionNickColor: true);
        var (x, z) = side.Leader.pos?.Units ?? default;
        place.InitData(x, z);

        attackIcon.Active = isAttacker;
        defendIcon.Active = !isAttacker;
        winMark.Active = hasWon;
        loseMark.Active = !hasWon;

        bar.RectTransform.SizeDelta = fullBarSize with { X = fullBarSize.X * Math.Max(MinBarShare, (float)side.Power / strongest) };
        bar.Value = side.Soldiers < 1 ? 0 : Math.Min(1, (float)side.Left / side.Soldiers);

        powerText.Value = UIStringUtils.ExchangeCostValue(side.Power);
        lossText.Value = UIStringUtils.ExchangeCostValue(-side.Loss);
        troops.Active = side.IsPlayer;

        // An undefended city is also listed as a side, but has no troops.
        troopCount.Value = $"{side.Stats.Count(stat => stat.total > 0)}";
    }

    protected override void OnInit() => fullBarSize = bar.RectTransform.SizeDelta;
}
