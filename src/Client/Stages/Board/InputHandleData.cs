using Dizi.UI;

namespace Dizi;

/// <summary>What the screen that shows the board allows on it.</summary>
public interface IInputHandleData
{
    bool IsResponseClickHandle();
    bool IsResponseDragHandle();
    bool AllowMergingSoldier();
    BattleformationTp GetFormationType();
}

/// <summary>A screen provides its rules while it is shown. Without any, the board takes no touches.</summary>
public sealed class InputHandleDataLocator : SessionIns<InputHandleDataLocator>
{
    public IInputHandleData? Current { get; private set; }

    public void Provide(IInputHandleData? inputHandleData) => Current = inputHandleData;
}

public sealed class LevelInputHandleData : IInputHandleData
{
    public bool IsResponseClickHandle() => IsResponseDragHandle();
    public bool IsResponseDragHandle() => WndMgr.IsOnTop<UILevel>();
    public bool AllowMergingSoldier() => true;
    public BattleformationTp GetFormationType() => BattleformationTp.BftDefault;
}

public sealed class ArenaInputHandleData(BattleformationTp tp) : IInputHandleData
{
    public bool IsResponseClickHandle() => IsResponseDragHandle();
    public bool IsResponseDragHandle() => WndMgr.IsOnTop<UIArenaBattle>();
    public bool AllowMergingSoldier() => false;
    public BattleformationTp GetFormationType() => tp;
}
