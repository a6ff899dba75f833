namespace Logic;

[Later("Activity")]
public sealed class WorldSituationMgr : SessionIns<WorldSituationMgr>
{
    public void InitData() { }

    public bool CheckIsShowRed() => false;

    public bool CheckIsShowNewChapter() => false;

    public string GetNewChapterIcon() => "";
}
