namespace Skeln.UI;

/// <summary>Shows one of several options, and folds out the list of all to choose from.</summary>
public sealed class SkelnDropdown : Control, IClickHandler
{
    public Text Caption;

    /// <summary>What folds out, and the prototype of an option inside it.</summary>
    public SceneObject List, Item;

    public List<string> Options = [];

    /// <summary>Hears the player's choices only.</summary>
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

    /// <summary>Called for the back key. False when none is open.</summary>
    public static bool FoldOpenOne()
    {
        var open = UIInput.Selected.Alive?.Find<SkelnDropdown>();
        if (open == null || !open.List.Active) return false;

        open.List.Active = false;
        return true;
    }

    public void OnPointerClick(PointerData data)
    {
        Input.SpendClick();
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

    /// <summary>Folds the list in after a press anywhere else.</summary>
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
