namespace UI;

/// <summary>Soldier statistics of both sides, with buttons for the details.</summary>
public sealed class UIMailBattleReportBattleInfo_Soldier : Component
{
    public SceneObject BtnDetail, BtnBuff, BtnLog;
    public SceneObject InfoTotal, InfoDie, InfoHurt, InfoLeft;

    MailContentBattleLossInfo data = new();
    bool isAttacker;

    Widget_BattleInfo_SoldierItem? total, dead, hurt, left;

    /// <param name="mailId">Id of the letter with the report; null for a shared report, whose battle log can't be opened.</param>
    public void InitData(MailContentBattleLossInfo lossInfo, bool readerAttacked, long? mailId)
    {
        data = lossInfo;
        isAttacker = readerAttacked;
        ShowLogButton(mailId);
        ShowNumbers();
    }

    void ShowLogButton(long? mailId)
    {
        long recordId = data.battleLossDetail?.buff?.bReportID ?? 0;
        BtnLog.Active = recordId != 0 && mailId != null;
        BtnLog.OnClick(() =>
            PopupManager.I.ShowDialog<UIMailBattleLog>(new UIMailBattleLogData { ReportID = recordId, mailID = mailId!.Value }));
    }

    void ShowNumbers()
    {
        total ??= new(InfoTotal);
        dead ??= new(InfoDie);
        hurt ??= new(InfoHurt);
        left ??= new(InfoLeft);

        var detail = data.battleLossDetail ?? new();
        var attackers = Casualties.Of(detail.atkPlayersLose);
        var defenders = Casualties.Of(detail.defPlayersLose);
        var (mine, theirs) = isAttacker ? (attackers, defenders) : (defenders, attackers);

        total.SetData(mine.Total, theirs.Total, "", "");
        dead.SetData(mine.Dead, theirs.Dead, DescribeDead(mine), DescribeDead(theirs));
        hurt.SetData(mine.Hurt, theirs.Hurt, DescribeWounded(mine), DescribeWounded(theirs));
        left.SetData(mine.Left, theirs.Left, DescribeSurvivors(mine), DescribeSurvivors(theirs));
    }

    protected override void OnStart()
    {
        BtnDetail.OnClick(() => PopupManager.I.ShowDialog<UIMailReport_Loss>(new BattleLossDetailData
        {
            Data = data.battleLossDetail ?? new(),
            IsAtk = isAttacker,
        }));
        BtnBuff.OnClick(ShowBonuses);
    }

    void ShowBonuses()
    {
        long attack = data.battleLossBrief?.atk.Sum(LMail.GetPower) ?? 0;
        long defence = data.battleLossBrief?.def.Sum(LMail.GetPower) ?? 0;
        PopupManager.I.ShowDialog<UIMailReport_Buff>(new BattleBuffDetailData
        {
            Data = data.battleLossDetail?.buff ?? new(),
            Power_Atk = isAttacker ? attack : defence,
            Power_Def = isAttacker ? defence : attack,
            IsAtk = isAttacker,
        });
    }

    static string DescribeDead(Casualties toll) => LocalizationMgr.Format("Mail_War_Report_Battle_Damage_Tips1", toll.Dead, toll.Revived);
    static string DescribeWounded(Casualties toll) => LocalizationMgr.Format("Mail_War_Report_Battle_Damage_Tips2", toll.Hurt, toll.Healed);
    static string DescribeSurvivors(Casualties toll) => LocalizationMgr.Format("Mail_War_Report_Battle_Damage_Tips3", toll.Left);
}

/// <summary>The same statistic for both sides. Clicking a number explains it, if there is an explanation.</summary>
public sealed class Widget_BattleInfo_SoldierItem(SceneObject root) : UIWidgetBase(root)
{
    readonly Side mine = new(root, "oneself", ArrowDir.Left);
    readonly Side theirs = new(root, "rival", ArrowDir.Right);

    public void SetData(long myFigure, long theirFigure, string desMy, string desEnemy)
    {
        mine.Show(myFigure, desMy);
        theirs.Show(theirFigure, desEnemy);
    }

    public void ShowTip(bool isMy) => (isMy ? mine : theirs).ShowTip();

    sealed class Side(SceneObject row, string node, ArrowDir arrow)
    {
        const float TipDistance = 60;

        readonly Text label = row.Get<Text>(node);
        readonly SceneObject tip = row.Child($"{node}_tips");
        string words = "";

        public void Show(long figure, string explanation)
        {
            label.Value = $"{figure}";
            words = explanation;
            tip.OnClick(ShowTip, isAllowed: words != "");
        }

        public void ShowTip() => UIBubbleTipsMgr.I.ShowTip(new UIBubbleTipsMgr.UIBubbleTipsArgs
        {
            pos = UIHelper.CenterOf(tip.Transform),
            PosOffset = new(arrow == ArrowDir.Left ? TipDistance : -TipDistance, 0, 0),
            arrowDir = arrow,
            KeepLeftRight = true,
            desc = words,
        });
    }
}
