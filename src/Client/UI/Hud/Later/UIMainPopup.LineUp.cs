namespace UI;

// The strip from which a line-up is chosen for a march.
public sealed partial class UIMainPopup
{
    [Later("Map")] bool IsLineUpShown => false;

    [Later("Map")] public void OnHideOperation() { }
}
