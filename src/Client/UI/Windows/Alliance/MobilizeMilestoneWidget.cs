namespace UI;

/// <summary>Milestones page of the alliance round: the player's own on the left, the alliance's on the right.</summary>
public sealed class MobilizeMilestoneWidget(SceneObject root) : UIWidgetBase(root)
{
    [PopupField("Top/Left/Integral/Text")] Text ownPoints;
    [PopupField("Top/Right/Integral/Text")] Text alliancePoints;
    [PopupField("ScrollView")] SkelnLoopListView list;

    public void SetData(bool resetPos)
    {
        var round = AllianceMobilizeGameData.I;
        ownPoints.Value = UIStringUtils.ExchangeCostValue(round.selfScore);
        alliancePoints.Value = UIStringUtils.ExchangeCostValue(round.totalScore);
        var lines = round.milestoneDatas;
        list.SetRows(lines, row => new MobilizeMilestoneItemWidget(row), (row, milestone) => row.SetData(milestone), resetPos);
    }

    protected override void OnInit()
    {
        UIHelper.SetText(rootObj, "Top/Left/Title/Text", LocalizationMgr.Get("Alliance_Challenge_Personal_Title"));
        UIHelper.SetText(rootObj, "Top/Right/Title/Text", LocalizationMgr.Get("Alliance_Challenge_Alliance_Title"));
    }
}

/// <summary>A row with one of the player's milestones and one of the alliance's.</summary>
public sealed class MobilizeMilestoneItemWidget(SceneObject root) : UIWidgetBase(root)
{
    [PopupField("Left")] MobilizeMilestoneTypeItemWidget own;
    [PopupField("Right")] MobilizeMilestoneTypeItemWidget allianceMilestone;

    public void SetData(MilestoneData line)
    {
        own.SetData(line.personMilestone);
        allianceMilestone.SetData(line.allianceMilestone);
    }
}

/// <summary>A milestone. Clicking anywhere on the cell claims it.</summary>
public sealed class MobilizeMilestoneTypeItemWidget(SceneObject root) : BaseBtnWidget(root)
{
    [PopupField("Num")] Text needed;
    [PopupField("Black")] Image cover;
    [PopupField("Get")] Image claimedMark;
    [PopupField("Red")] SceneObject dot;
    [PopupField("Reward")] SceneObject rewards;

    public void SetData(MilestoneTypeData? milestone)
    {
        SetRootVisible(milestone != null);
        if (milestone == null) return;

        bool isReached = AllianceMobilizeGameData.I.IsReached(milestone);
        bool isWaiting = isReached && !milestone.isReward;
        dot.Active = isWaiting;
        cover.Enabled = !isReached;
        claimedMark.Enabled = milestone.isReward;
        needed.Enabled = !milestone.isReward;
        needed.Value = LocalizationMgr.Format("Alliance_Challenge_Needscore_Text", milestone.needPoint);

        UIHelper.FillList(rewards, milestone.rewards, (cell, reward) =>
        {
            var item = new ItemNewWidget(cell);
            item.SetData(reward, needTips: !isWaiting);
            if (isWaiting) item.SetBtnClickCallBack(() => Claim(milestone));
        });
        SetBtnClickCallBack(() => Claim(milestone), isReached);
    }

    static void Claim(MilestoneTypeData milestone)
    {
        if (milestone.isReward)
            FloatTips.FloatKey("Daily_Quest_Chest_Done");
        else
            AllianceMobilizeMgr.I.MilestoneRewardReq(milestone.id);
    }
}
