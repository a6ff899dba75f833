namespace Logic;

[Later("Social")]
public sealed class LFriend : SessionIns<LFriend>
{
    public void Init() { }
    public List<BlackListItem> MyBlackList => [];
    public IReadOnlyList<UnifyPlayerInfo> MyApplyList => [];
    public bool IsFriend(long playerId) => false;
    public bool IsApply(long playerId) => false;
    public bool IsBlack(long playerId) => false;
    public void AddFriend(long playerId) { }
    public void DelFriend(long playerId) { }
    public void MutePlayerReq(long playerId) { }
    public void UnMutePlayerReq(long playerId) { }
    public void VisitFriend(long playerId) { }
}
