namespace Logic;

[Later("City")]
public sealed class ChapterTaskGameData : Ins<ChapterTaskGameData>
{
    /// <summary>The kinds of quest whose progress the client counts itself.</summary>
    public IReadOnlyList<int> QuestTypeClientProcess { get; } = [401, 402, 403];
    public void InitData() { }
    public void DeInitData() { }
    public ChapterQuestInfo? mChapterQuestInfo => null;
    public void GetChapterQuestInfo() { }
}
