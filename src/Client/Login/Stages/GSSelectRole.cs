namespace GameState;

/// <summary>Lets a tester choose the character. The window then queues the next stage.</summary>
public sealed class GSSelectRole : GSBase<HLSelectRole>
{
    public override IYieldObject Prepare()
    {
        PopupManager.I.ShowPanel<UIRoleSwitch>();
        Prepared = true;
        return base.Prepare();
    }
}

public sealed class HLSelectRole : ConnectedHandler;
