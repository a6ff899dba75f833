namespace UI;

/// <summary>Search field and button for finding alliances or players by name.</summary>
public sealed class AllianceSearchRow(SceneObject root) : UIWidgetBase(root)
{
    [PopupField("Input")] SkelninputField input;
    [PopupField("BtnSearch")] SceneObject button;

    /// <summary>The name to search for; empty for the server's recommendations.</summary>
    public string Wanted { get; private set; } = "";

    /// <summary>Checks the input. Text that can't be a name is replaced by the previous one.</summary>
    public Func<string, bool> IsPossibleName { get; set; } = UIInputUtils.IsPossibleAllianceName;

    public Action<string>? Searched { get; set; }

    public bool IsShown
    {
        set
        {
            input.SceneObject.Active = value;
            button.Active = value;
        }
    }

    /// <summary>Clears and focuses the field.</summary>
    public void Begin()
    {
        Wanted = "";
        input.Value = "";
        input.Focus();
    }

    protected override void OnInit()
    {
        input.Ended = Take;
        input.Entered = () =>
        {
            Take(input.Value);
            Search();
        };
        button.OnClick(Search);
    }

    void Take(string text)
    {
        if (IsPossibleName(text))
            Wanted = text;
        else
            input.Value = Wanted;
    }

    void Search() => Searched?.Invoke(Wanted);
}
