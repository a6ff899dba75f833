namespace Logic;

[Later("Social")]
public sealed class LFriend : Ins<LFriend>
{
    public void Init() { }
    public void DeInit() { }
    public IReadOnlyList<UnifyPlayerInfo> MyApplyList => [];
}
