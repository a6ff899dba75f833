namespace Logic;

[Later("Social")]
public sealed class LFriend : SessionIns<LFriend>
{
    public void Init() { }
    public List<BlackListItem> MyBlackList => [];
    public IReadOnlyList<UnifyPlayerInfo> MyApplyList => [];
}
