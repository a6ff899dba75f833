namespace UI;

/// <summary>One of the top three places of a ranking (the part "podium-place").</summary>
public sealed class PodiumPlace(SceneObject root) : UIWidgetBase(root)
{
    [PopupField("Head_q5")] SceneObject head;
    [PopupField("IconAllianceSymbol_q5")] SceneObject flag;
    [PopupField("Name")] Text playerName;
    [PopupField("Flag/Icon")] Image nation;
    [PopupField("Power")] SceneObject power;
    [PopupField("Level")] SceneObject level;
    [PopupField("Self")] SceneObject self;

    RankHolderView face = null!;
    RankItem? shown;

    /// <summary>Whether the place is marked as the player's own.</summary>
    public bool IsMarked
    {
        set => self.Active = value;
    }

    /// <param name="emptyScore">Score to show while the place is vacant.</param>
    public void Show(RankItem? rank, RankType type, long? emptyScore = null)
    {
        shown = rank;
        face.Show(rank, type, emptyScore);
    }

    public void OnClick(Action<RankItem?> show)
    {
        head.OnClick(() => show(shown));
        flag.OnClick(() => show(shown));
    }

    protected override void OnInit() => face = new RankHolderView(head, flag, playerName, nation, power, level);
}
