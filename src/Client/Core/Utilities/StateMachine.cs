namespace Common;

/// <summary>The state machine calls Enter, Execute and Exit, but never Init or DeInit.</summary>
public interface IState<in T>
{
    void Init();
    void DeInit();
    void Enter(T owner);
    void Execute(T owner);
    void Exit(T owner);
}

/// <summary>Manages the current state of its owner. Setting the state through its property doesn't call Enter or Exit.</summary>
public sealed class StateMachine<T>(T owner)
{
    public T Owner => owner;
    public IState<T>? CurrentState { get; set; }
    public IState<T>? PreviousState { get; set; }

    /// <summary>Executed in every update, before the current state.</summary>
    public IState<T>? GlobalState { get; set; }

    public bool IsInState(IState<T>? state) => state == CurrentState;

    public void Update()
    {
        GlobalState?.Execute(owner);
        CurrentState?.Execute(owner);
    }

    public void ChangeState(IState<T>? newState)
    {
        if (IsInState(newState)) return;

        PreviousState = CurrentState;
        CurrentState?.Exit(owner);
        CurrentState = newState;
        newState?.Enter(owner);
    }

    public void RevertToPreviousState() => ChangeState(PreviousState);
}
