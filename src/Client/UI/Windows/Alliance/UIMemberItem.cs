namespace UI;

/// <summary>Badge of a member's position, for example a crown for the leader.</summary>
public sealed class UIMemberItem : Component
{
    const string Crown = "icon/crown";

    public Image ImgRank;

    UnionMemberInfo? info;
    AllianceInfo? other;

    /// <param name="alliance">The member's alliance; null for the player's own.</param>
    public void init(UnionMemberInfo member, AllianceInfo? alliance = null)
    {
        info = member;
        other = alliance;
        refresh();
    }

    public void refresh()
    {
        if (info == null) return;

        var alliance = other ?? LAllianceMain.I.Own;
        var official = alliance.Officials.Values.FirstOrDefault(position => position.identity?.PlayerId == info.PlayerId);
        string? mark = info.PlayerId == alliance.LeaderId ? Crown : official?.data.AngleMarkIcon;
        ImgRank.SceneObject.Active = mark != null;
        if (mark != null) UIHelper.SetImage(ImgRank, mark);
    }
}
