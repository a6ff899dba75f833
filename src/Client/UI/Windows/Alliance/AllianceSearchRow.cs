namespace UI;

/// <summary>
/// The field in which alliances or players are looked for by name, and its button. What was typed counts as soon as it is done.
/// </summary>
public sealed class AllianceSearchRow(SceneObject root) : UIWidgetBase(root)
{
    [PopupField("Input")] SkelninputField input;
    [PopupField("BtnSearch")] SceneObject button;

    /// <summary>What is looked for; empty for whatever the server recommends.</summary>
    public string Wanted { get; private set; } = "";

    /// <summary>What can't be a name is taken back.</summary>
    public Func<string, bool> CanBeName { get; set; } = UIInputUtils.CouldNameAlliance;

    public Action<string>? Searched { get; set; }

    public bool IsShown
    {
        set
        {
            input.SceneObject.Active = value;
            button.Active = value;
        }
    }

    /// <summary>Empties the field, and lets the player type.</summary>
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
        if (CanBeName(text))
            Wanted = text;
        else
            input.Value = Wanted;
    }

    void Search() => Searched?.Invoke(Wanted);
}
