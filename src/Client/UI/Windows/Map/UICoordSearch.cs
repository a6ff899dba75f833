using Skeln.Map;

namespace UI;

/// <summary>Moves the map to coordinates typed by the player, or to a bookmarked location.</summary>
[Popup("Map/UiInputSearch")]
[OverTab(WORLD)]
public sealed class UICoordSearch : HistoricPopup
{
    const string Content = "Root/Content/";

    [PopupText(Content + "Title/TitleText", "Search_Coordinates_Title")] Text title;
    [PopupText(Content + "OKBtn/Text", "Search_Coordinates_Btn_Cap")] Text buttonText;
    [PopupField(Content + "InputX")] InputField inputX;
    [PopupField(Content + "InputY")] InputField inputY;
    [PopupField(Content + "OKBtn")] SceneObject goButton;
    [PopupField(Content + "StarBtn")] SceneObject savedButton;

    public override bool PopBackEnabled => true;
    public override EPopPanelType PopPanelType => EPopPanelType.PopupNoMask;

    protected override void OnLoad()
    {
        savedButton.OnClick(UIFavoritesPanel.Show);
        goButton.OnClick(Go);
        foreach (var field in (ReadOnlySpan<InputField>)[inputX, inputY])
            field.Changed += text => ClampToMap(field, text);
        inputX.Submitted = () =>
        {
            inputY.Focus();
            inputY.SelectAll();
        };
        inputY.Submitted = Go;

        // Not in OnShown, where this would overwrite the last input.
        var middle = RMap.ViewCenter;
        inputX.Value = $"{(int)middle.X}";
        inputY.Value = $"{(int)middle.Z}";
    }

    /// <summary>
    /// Removes everything but digits, and limits the number to the map's size. The field may be empty while the player is typing.
    /// </summary>
    static void ClampToMap(InputField field, string text)
    {
        string digits = string.Concat(text.Where(char.IsAsciiDigit));
        string clamped = int.TryParse(digits, out int number) ? $"{Math.Min(number, MapMgr.MaxSize)}" : "";
        if (clamped != text) field.Value = clamped;
    }

    void Go()
    {
        if (!int.TryParse(inputX.Value, out int x) || !int.TryParse(inputY.Value, out int z) || !RMap.IsPointInMapField(x, z))
        {
            FloatTips.FloatMsg(LocalizationMgr.Format("Search_Coordinates_Nowhere", MapMgr.MinSize, MapMgr.MaxSize));
            return;
        }

        Close();
        RMap.JumpIntoTargetPosition(x, z, callback: null, forceMoving: false);
    }
}
