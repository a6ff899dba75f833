namespace UI;

/// <summary>A position in the alliance with its holder, or an empty seat.</summary>
public sealed class UIOfficialItem : Component
{
    public Image ImgHead, ImgRank;
    public Text? TextRank, TextName, TextDesc;
    public SceneObject Btn;
    public Toggle? Toggle;

    /// <param name="holder">Null for an empty seat.</param>
    public void Show(CUnionPosition position, UnionMemberInfo? holder)
    {
        TextRank.Alive?.Value = position.Name;
        UIHelper.SetImage(ImgRank, position.PositionFrameIcon);
        TextDesc.Alive?.Value = string.Join("\n", position.Buff.Select(bonus => BuffMgr.GetBuffDescByID(bonus.Id, bonus.Val)));
        Show(holder?.PlayerHead);
    }

    public void Show(UnifyPlayerHead? head)
    {
        ImgHead.SceneObject.Active = head != null;
        Btn.Children[0].Active = head == null;
        TextName.Alive?.SceneObject.Parent!.Active = head != null;
        if (head == null) return;

        if (CH<CPlayerAvatar>.I(head.avatarCfgID) is { } avatar)
            UIHelper.SetImage(ImgHead, avatar.DisplayKey, "PlayerHead");
        TextName.Alive?.Value = UIHelper.PlainName(head.name);
    }
}
