namespace UI;

/// <summary>One of the chapter's rewards. It glows while it can be claimed.</summary>
public sealed class ChapterTaskRewardItem : CommonItem
{
    public SceneObject? effect;

    public override void InitData(object? data)
    {
        base.InitData(data);
        SetEffect(ChapterTaskGameData.I.mChapterQuestInfo.CanRewardChapter);
    }

    public void SetEffect(bool display) => effect.Alive?.Active = display;
}
