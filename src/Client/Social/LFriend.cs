namespace Logic;

[Later("Social")]
public sealed class LFriend : SessionIns<LFriend>
{
    public void Init() { }
    public IReadOnlyList<UnifyPlayerInfo> MyApplyList => [];
}
