using static Dizi.Game.Sprite.SpriteAnimStateEnum;
using static Dizi.Game.State.StateConfig;

namespace Dizi.Game.State.StateImpl;

public sealed class StandState() : UnitState(STATE_STAND)
{
    protected override void Enter() => Anim.AnimState = ANIM_STAND;
}

public sealed class DizzyState() : UnitState(STATE_DIZZY)
{
    protected override void Enter() => Anim.AnimState = ANIM_STAND;
}

public sealed class FrozenState() : UnitState(STATE_FROZEN)
{
    public override void OnExit() => Anim.FreezeFrame = false;

    protected override void Enter() => Anim.FreezeFrame = true;
}

public sealed class WinState() : UnitState(STATE_WIN)
{
    protected override void Enter()
    {
        Move.Stop();
        Move.Enable(false);
        Anim.AnimState = ANIM_SWING;
    }
}
