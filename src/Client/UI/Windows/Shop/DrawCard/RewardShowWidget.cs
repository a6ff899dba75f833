namespace UI;

/// <summary>
/// All rewards of a draw. Up to 25 are revealed one by one; more are shown in a list. The buttons appear after the last one.
/// </summary>
/// <param name="clickImg">Area that catches clicks to skip the animation. Hidden once all rewards are visible.</param>
public sealed class RewardShowWidget(SceneObject root, SceneObject clickImg) : UIWidgetBase(root)
{
    const int MaxInGrid = 25;
    const float CardInterval = .3f;

    [PopupField("Grid")] UIGrid grid;
    [PopupField("RewardMore")] DrawCardRewardMoreWidget scrollRewardWidget;
    [PopupField("Btn")] DrawCardBtnWidget cardBtnWidget;

    readonly Queue<SceneObject> faceDownCards = [];

    Tween? timer;

    public void SetRewardBtnData(DrawCardBtnData? drawCardBtnData, bool isShowAgain) => cardBtnWidget.SetData(drawCardBtnData, isShowAgain);

    public void SetData(List<TypIDVal> rewards)
    {
        InitRewardShow();
        rootObj.Active = true;
        grid.SceneObject.Active = rewards.Count <= MaxInGrid;
        if (rewards.Count > MaxInGrid)
            scrollRewardWidget.SetData(rewards);
        else
            rewards.ForEach(AddCard);
        TurnNext();
    }

    /// <summary>Reveals the remaining rewards immediately.</summary>
    public void SetRewardShow()
    {
        if (faceDownCards.Count == 0) return;

        StopTimer();
        while (faceDownCards.TryDequeue(out var card)) card.Active = true;
        Finish();
    }

    /// <summary>Clears and hides the widget.</summary>
    public void InitRewardShow()
    {
        Clear();
        faceDownCards.Clear();
        grid.Clear();
        cardBtnWidget.SetRootVisible(false);
        scrollRewardWidget.SetRootVisible(false);
        rootObj.Active = false;
    }

    public void StopTimer() => timer?.Kill();

    /// <summary>Stops the animation and the countdown. Rewards already revealed stay visible.</summary>
    public override void Clear()
    {
        StopTimer();
        cardBtnWidget.Clear();
    }

    void AddCard(TypIDVal reward)
    {
        var card = grid.AddItem().Child("Card");
        UIItemNewUtils.SetData(card.Child("Cell"), reward, needName: true);
        card.Active = false;
        faceDownCards.Enqueue(card);
    }

    void TurnNext()
    {
        if (faceDownCards.TryDequeue(out var card))
        {
            card.Active = true;
            GameAudio.PlayAudioInQ5R8(AudioConst.SOUND_UI_CARD_SHOW);
        }

        if (faceDownCards.Count > 0)
            timer = rootObj.After(CardInterval, TurnNext);
        else
            Finish();
    }

    void Finish()
    {
        clickImg.Active = false;
        cardBtnWidget.SetRootVisible(true);
    }
}

/// <summary>List for any number of rewards, with five per row.</summary>
public sealed class DrawCardRewardMoreWidget(SceneObject root) : UIWidgetBase(root)
{
    const int RowLength = 5;

    [PopupField("ScrollView")] SkelnLoopListView loopListView;

    public void SetData(List<TypIDVal> rewards)
    {
        var rows = rewards.Chunk(RowLength).ToList();
        rootObj.Active = true;
        loopListView.SetRows(rows, Fill);
    }

    static void Fill(SceneObject row, TypIDVal[] rewards) =>
        UIHelper.FillSlots(row.Children, rewards, (cell, reward) => UIItemNewUtils.SetData(cell, reward, needName: true));
}
