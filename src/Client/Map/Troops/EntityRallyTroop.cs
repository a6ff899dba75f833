namespace Render;

/// <summary>Several players' troops that gather, march and fight as one.</summary>
public sealed class EntityRallyTroop(long id) : EntityPlayerTroop(id)
{
    /// <summary>Such a crowd fights in the formation in which it marches.</summary>
    protected override (string Peace, string Fight) TroopFormation => (base.TroopFormation.Peace, base.TroopFormation.Peace);

    /// <summary>A rally is seen on its way and in a fight. Where it waits for its last members, only its countdown is.</summary>
    protected override bool IsInside
    {
        get
        {
            if (EntityInfo?.RallyTroop is { IsGathering: true } or { IsInside: true }) return true;

            return EntityInfo is { IsMoving: false } info && !info.IsInBattle();
        }
    }

    public override void OnClick()
    {
        GameAudio.PlayAudio(AudioID.MapUnitClick);
        if (RallyGameData.I.GetRallyInfo(Id) is { } rally)
            PopupManager.I.ShowPanel<UIRallyTroop>(new UIRallyTroopData { rally = rally });
    }

    protected override int LeaderOf(EntityInfo info) => IsEscort ? 0 : info.RallyTroop?.GetRallyTroopHeroCfgId() ?? 0;
}
