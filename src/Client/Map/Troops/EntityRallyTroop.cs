namespace Render;

/// <summary>Several players' troops that march and fight together.</summary>
public sealed class EntityRallyTroop(long id) : EntityPlayerTroop(id)
{
    /// <summary>Rallies use the same formation for marching and fighting.</summary>
    protected override (string Peace, string Fight) TroopFormation => (base.TroopFormation.Peace, base.TroopFormation.Peace);

    /// <summary>The troop is only visible while the rally marches or fights. While it waits for members, it only has a countdown.</summary>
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
