namespace UI;

/// <summary>One of the best three of a ranking: the part "podium-place".</summary>
public sealed class PodiumPlace(SceneObject root) : UIWidgetBase(root)
{
    [PopupField("Head_q5")] SceneObject head;
    [PopupField("IconAllianceSymbol_q5")] SceneObject flag;
    [PopupField("Name")] Text playerName;
    [PopupField("Flag/Icon")] Image nation;
    [PopupField("Power")] SceneObject power;
    [PopupField("Level")] SceneObject level;

    RankFace face = null!;
    RankItem? shown;

    public void Show(RankItem? rank, RankType type)
    {
        shown = rank;
        face.Show(rank, type);
    }

    public void OnClick(Action<RankItem?> show)
    {
        head.OnClick(() => show(shown));
        flag.OnClick(() => show(shown));
    }

    protected override void OnInit() => face = new RankFace(head, flag, playerName, nation, power, level);
}
