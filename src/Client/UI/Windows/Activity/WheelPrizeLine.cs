namespace UI;

/// <summary>Reward for a number of lucky wheel spins, with a button to claim it.</summary>
public sealed class WheelPrizeLine(SceneObject root) : UIWidgetBase(root)
{
    [PopupField("Times")] Text times;
    [PopupField("Content")] SceneObject cells;
    [PopupField("Check")] SceneObject claimedMark;
    [PopupField("ButtonYe")] SceneObject claimButton;

    static ActivityGameData Data => ActivityGameData.I;

    public void Show(CActvWheelofFortuneStage stage, long actId)
    {
        times.Value = $"{stage.Times}";
        var rewards = CH<CReward>.I(stage.Reward)?.View ?? [];
        UIHelper.FillSlots(cells.Children, rewards, (cell, reward) => new ItemNewWidget(cell).SetData(reward));

        bool isClaimed = Data.GetActvLuckyWheelGetAccuRewardData(actId).GetValueOrDefault(stage.Level);
        claimedMark.Active = isClaimed;
        claimButton.Active = !isClaimed;
        claimButton.OnClick(
            () => Data.DoActvLuckyWheelGainStageAwardReq(actId, stage.Level),
            unless: () => IsReached() ? null : "ERRCODE_actvluckywheelstagerewardconditionerr");

        bool IsReached() => Data.GetActvLuckyWheelAccuTimesById(actId) >= stage.Times;
    }
}
