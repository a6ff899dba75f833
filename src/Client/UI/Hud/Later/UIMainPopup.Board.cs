namespace UI;

// The controls of the merge board: automatic merging, the boss button, the unlock panels.
public sealed partial class UIMainPopup
{
    [PopupField("content/MainBtns/btns/BG/Compose")] SceneObject _autoComposeObj;

    /// <summary>The column of buttons beside the board is folded into one.</summary>
    public bool showSingle { get; set; } = true;

    /// <summary>The place in the world that flying items aim at.</summary>
    public Vector3 TreasurePos => treasureWidget.rootObj.Transform.Position;

    [Later("Board")] public void RefreshBtns() { }
    [Later("Board")] public void SetAutoImg() { }
    [Later("Board")] void InitMainFight() { }
    [Later("Board")] void SetMainFightData() { }
    [Later("Board")] void RegisterEventOnUIMainFight() { }
}
