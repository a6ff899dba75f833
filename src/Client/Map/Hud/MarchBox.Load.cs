namespace UI;

// The line-up's load, the time needed to gather it, and the bonuses for gathering.
partial class MarchBox
{
    const string Gain = Down + "GatherGrid/";

    [PopupField(Down + "GatherGrid")] SceneObject load;
    [PopupField(Gain + "Load/txt")] Text loadText;
    [PopupField(Gain + "Time")] SceneObject collectionTime;
    [PopupField(Gain + "Time/txt")] Text collectionTimeText;
    [PopupField("Animation/BuffTips")] SceneObject troopBuffTips;
    [PopupField("Animation/BuffTips/Sheet/BuffText")] Text troopBuffTipsTx;
    [PopupField("Animation/BuffTipsBtn")] SceneObject troopBuffTipsBtn;

    /// <summary>Whether the player has left the list of bonuses open.</summary>
    bool showBuffTips = true;

    void InitBonuses() => troopBuffTipsBtn.OnClick(() =>
    {
        showBuffTips = !showBuffTips;
        troopBuffTips.Active = showBuffTips;
    });

    void CloseBonuses()
    {
        troopBuffTips.Active = false;
        troopBuffTipsBtn.Active = false;
    }

    /// <summary>Clears the load when another line-up is selected. Don't call this on a refresh, or the text would flicker.</summary>
    void ClearLoad()
    {
        loadText.Value = "";
        collectionTime.Active = false;
    }

    /// <summary>Shows the load instead of the price if the troop will bring back resources.</summary>
    void ShowLoad(MarchPlan plan)
    {
        load.Active = plan.HasLoad;
        cost.Active = !plan.HasLoad;
        if (!plan.HasLoad) return;

        LineUpGameData.I.GetMarchPrepared(plan.LineUp.id, OnLoadReceived);
        if (plan.IsGather) MessageMgr.Send(new GetTroopHerosPropsReq { lineupIndex = plan.Slot.LineUpId });
    }

    void OnLoadReceived(MarchPreparedAck answer)
    {
        if (Plan is not { } plan || answer.troopId != plan.LineUp.id) return;

        long room = plan.RemainingCapacity(answer.maxLoad);
        loadText.Value = PublicFunc.FormatNumberThousands(room);
        if (!plan.IsGather) return;

        double time = plan.GatherTime(room);
        collectionTime.Active = time > 0;
        collectionTimeText.Value = UIHelper.GetFormatTime((long)time);
    }

    [PopupEvent(TEventType.GetTroopHerosPropsAck)]
    void OnGetTroopHerosPropsAck(GetTroopHerosPropsAck answer)
    {
        if (Plan is not { IsGather: true } plan || answer.errCode != ErrCodeSuccess || answer.lineupIndex != plan.Slot.LineUpId)
            return;

        var lines =
            from row in BuffIDInfo.Gathering
            let share = row.GetTotalBonus(answer.herosProps)
            where share != 0
            select $"{LocalizationMgr.Get(row.Name)} +{share / 10_000:P2}";
        troopBuffTipsTx.Value = string.Join('\n', lines);
        troopBuffTipsBtn.Active = troopBuffTipsTx.Value != "";
        troopBuffTips.Active = troopBuffTipsBtn.Active && showBuffTips;
    }
}
