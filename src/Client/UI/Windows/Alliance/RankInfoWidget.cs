namespace UI;

/// <summary>Holder of a place: a member with their portrait, or an alliance with its flag.</summary>
public sealed class RankInfoWidget(SceneObject root) : UIWidgetBase(root)
{
    const string Nothing = "Rank_text_1";

    [PopupField("Name")] Text nameText;
    [PopupField("Alliance")] Text tagText;
    [PopupField("Num")] Text scoreText;
    [PopupField("IconAllianceSymbol_q5")] SceneObject flag;
    [PopupField("Head_q5")] SceneObject head;

    HeadIconWidget icon = null!;

    public void SetData(RankItem item, RankType type)
    {
        bool isAlliance = type == RankTypeUnionMobilize;
        flag.Active = isAlliance;
        head.Active = !isAlliance;
        nameText.Value = RankNewMgr.GetName(item, type, needAllianceNickName: false);
        tagText.Value = RankNewMgr.GetAllianceNickName(item);
        scoreText.Value = item.score == 0 ? LocalizationMgr.Get(Nothing) : $"{item.score}";
        if (isAlliance)
            UIHelper.SetAllianceFlag(flag, RankNewMgr.GetAllianceFlag(item));
        else
            RankNewMgr.ShowAvatar(icon, item);
    }

    protected override void OnInit() => icon = new(head);
}
