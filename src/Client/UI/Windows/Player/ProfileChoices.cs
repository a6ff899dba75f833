namespace UI;

/// <summary>A page of <see cref="UIChangeAvatarAndFlag"/>: a grid of choices with a tick on the one currently in use.</summary>
abstract class ProfileChoices<T>(SceneObject root) : WindowPart<UIChangeAvatarAndFlag>(root) where T : class
{
    readonly List<(T Choice, SceneObject Cell)> cells = [];

    [PopupField("Viewport/Content")] UIGrid grid;

    /// <summary>Null until the player makes a choice.</summary>
    protected T? Chosen { get; private set; }

    protected static LPlayer Player => LPlayer.I;

    /// <summary>Sends the player's choice. Returns false if there was nothing to send.</summary>
    public abstract bool Send();

    public void MarkCurrent()
    {
        foreach (var (choice, cell) in cells) cell.Child("Check").Active = IsCurrent(choice);
    }

    protected abstract bool IsCurrent(T choice);

    /// <summary>Updates the preview below the pages.</summary>
    protected abstract void ShowPreview(T choice);

    protected SceneObject Add(T choice, bool isLocked = false)
    {
        var cell = grid.AddItem();
        cells.Add((choice, cell));
        cell.Child("Lock").Active = isLocked;
        cell.Child("Check").Active = IsCurrent(choice);
        cell.OnClick(() => Choose(choice));
        if (IsCurrent(choice)) ShowPreview(choice);
        return cell;
    }

    void Choose(T choice)
    {
        Chosen = choice;
        foreach (var (other, cell) in cells) cell.Child("HighLight").Active = other == choice;
        ShowPreview(choice);
    }
}

/// <summary>The flags of all nations, the player's own first.</summary>
sealed class ProfileFlags(SceneObject root) : ProfileChoices<CNationFlag>(root)
{
    public override bool Send()
    {
        if (Chosen == null || IsCurrent(Chosen)) return false;

        Player.ChangeNationalFlag(Chosen.Id);
        return true;
    }

    protected override void OnLoad()
    {
        foreach (var flag in CH<CNationFlag>.RawList().OrderByDescending(IsCurrent).ThenBy(row => row.DisplayOrder))
            UIHelper.SetImage(Add(flag).Get<Image>("Flag"), flag.DisplayKey, "Flag");
    }

    protected override bool IsCurrent(CNationFlag flag) => flag.Id == Player.NationalFlag;

    protected override void ShowPreview(CNationFlag flag) => Window.ShowFlag(flag);
}
