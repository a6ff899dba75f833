namespace GameState;

/// <summary>Leaves the choice of the character to a tester. The window queues the next stage.</summary>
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
