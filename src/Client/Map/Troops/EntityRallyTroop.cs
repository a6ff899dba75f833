namespace Render;

/// <summary>Several players' troops that gather, march and fight as one.</summary>
public sealed class EntityRallyTroop(long id) : EntityPlayerTroop(id)
{
    /// <summary>So many fight as they march.</summary>
    protected override (string Peace, string Fight) TroopFormation => (base.TroopFormation.Peace, base.TroopFormation.Peace);

    /// <summary>Where it waits for its last members, it stands in the open below its countdown.</summary>
    protected override bool IsInside => EntityInfo?.RallyTroop is { IsGathering: true } or { IsInside: true };

    public override void OnClick()
    {
        GameAudio.PlayAudio(AudioID.MapUnitClick);
        if (RallyGameData.I.GetRallyInfo(Id) is { } rally)
            PopupManager.I.ShowPanel<UIRallyTroop>(new UIRallyTroopData { rally = rally });
    }

    protected override int LeaderOf(EntityInfo info) => IsEscort ? 0 : info.RallyTroop?.GetRallyTroopHeroCfgId() ?? 0;
}
