namespace UI;

/// <summary>Search field and button for finding alliances or players by name.</summary>
public sealed class AllianceSearchRow(SceneObject root) : UIWidgetBase(root)
{
    [PopupField("Input")] SkelninputField input;
    [PopupField("BtnSearch")] SceneObject button;

    /// <summary>The name to search for; empty for the server's recommendations.</summary>
    public string Query { get; private set; } = "";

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
        Query = "";
        input.Value = "";
        input.Focus();
    }

    protected override void OnInit()
    {
        input.Ended = Take;
        input.Submitted = () =>
        {
            Take(input.Value);
            Search();
        };
        button.OnClick(Search);
    }

    void Take(string text)
    {
        if (IsPossibleName(text))
            Query = text;
        else
            input.Value = Query;
    }

    void Search() => Searched?.Invoke(Query);
}
