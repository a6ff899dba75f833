namespace Skeln.UI;

/// <summary>Shows the selected option, and opens a list of all options.</summary>
public sealed class SkelnDropdown : Control, IClickHandler
{
    public Text Caption;

    /// <summary>The list that opens, and the prototype of an option inside it.</summary>
    public SceneObject List, Item;

    public List<string> Options = [];

    /// <summary>Called when the player selects a different option, but not when code does.</summary>
    public Action<int>? Changed;

    readonly List<SceneObject> rows = [];

    public int Value
    {
        get;
        set
        {
            field = value;
            if (Options.ElementAtOrDefault(value) is { } option) Caption.Value = option;
        }
    }

    /// <summary>Closes the list of the selected drop-down. Returns false if there is nothing to close.</summary>
    public static bool CloseExpanded()
    {
        var open = UIInput.Selected.Alive?.Find<SkelnDropdown>();
        if (open == null || !open.List.Active) return false;

        open.List.Active = false;
        return true;
    }

    public void OnPointerClick(PointerData data)
    {
        Input.ConsumeClick();
        List.Active = Interactable && !List.Active;
        Item.Active = false;
        while (rows.Count < Options.Count) rows.Add(Item.Clone(Item.Parent));
        foreach (var (index, row) in rows.Index())
        {
            row.Active = index < Options.Count;
            row.FindBelow<Text>(inactive: true)!.Value = Options.ElementAtOrDefault(index) ?? "";
            row.OnClick(() => Choose(index));
        }
    }

    /// <summary>Closes the list, unless the player has pressed something inside it.</summary>
    public override void OnDeselect(PointerData? data)
    {
        base.OnDeselect(data);
        if (data?.Hit.Alive?.FindAbove<SkelnDropdown>() != this) List.Active = false;
    }

    void Choose(int index)
    {
        List.Active = false;
        if (index == Value) return;

        Value = index;
        Changed?.Invoke(index);
    }
}
