using Dizi.UI;

namespace Dizi;

/// <summary>Defines what the player can do on the board. Depends on the screen that shows it.</summary>
public interface IInputHandleData
{
    bool IsResponseClickHandle();
    bool IsResponseDragHandle();
    bool AllowMergingSoldier();
    BattleformationTp GetFormationType();
}

/// <summary>Each screen provides its rules while it is shown. Without any rules, the board ignores all input.</summary>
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
