using G4;
using Skeln.Map;

namespace Render;

/// <summary>A troop of monsters in front of its tents.</summary>
public sealed class EntityNpcTroop(long id) : EntityTroopBase(id), IEntityShowFilter
{
    const int IconLod = 4;

    /// <summary>In a fight, monsters attack with this delay, so that both sides take turns.</summary>
    const float CounterattackDelay = .8f;

    SceneObject? den, sign;
    bool isSignEnabled = true;

    /// <summary>Shows or hides the icon. The monsters themselves are always visible when the camera is low.</summary>
    public bool IsEntityShowFilter
    {
        set
        {
            isSignEnabled = value;
            ShowSign();
        }
    }

    public override bool IsHiddenByPlayer => !isSignEnabled && MapMgr.CurrentLod == IconLod;

    protected override string ClothColor => "monster";

    protected override (string, string) TroopFormation => ("NPCTroopNormal", "NPCTroopAttack");

    protected override FormationType FormationType =>
        LMapEntityNpcTroop.IsNpcBoss(Id) ? FormationType.NpcTroopBoss : FormationType.NpcTroop;

    /// <summary>All monsters except the classic type are shown as a giant. Its pictures have the same name as its portrait.</summary>
    protected override string? Giant
    {
        get
        {
            if (EntityInfo?.NpcTroop is not { Type: not NpcType.Classic } troop) return null;

            int portrait = CH<CR8NpcTroopClass>.I(troop.npcTroopID)?.DisplayKey ?? 0;
            return CH<CDisplayKey>.I(portrait)?.Icon.Split('/')[^1];
        }
    }

    /// <summary>When the camera is high, checks for the icon instead, which has a constant size on the screen.</summary>
    public override bool IsHitBy(Vector3 ground)
    {
        const float signPixels = 45;
        if (IsHiddenByPlayer) return false;
        if (MapMgr.CurrentLod != IconLod) return base.IsHitBy(ground);

        return Vector3.Distance(ground, Position) < signPixels * LodScale.UnitsPerPixel(MapCameraMgr.currentCameraHeight);
    }

    public override void OnClick()
    {
        GameAudio.PlayAudio(AudioID.MapUnitClick);
        RMap.LookAt(Position, Open);
    }

    public override void Attack(long target)
    {
        if (!IsFighting)
        {
            base.Attack(target);
            return;
        }

        NTimer.CountDown(CounterattackDelay, () =>
        {
            if (IsFighting && RMapEntityManager.I.GetEntity(Id) == this) base.Attack(target);
        });
    }

    public override void OnLodChange(int lod, float cameraHeight)
    {
        base.OnLodChange(lod, cameraHeight);
        den.Alive?.Active = lod <= MaxNearLod;
        ShowSign();
        UIMapWidgets.Instance.ShowWidget(this);
    }

    protected override int LeaderOf(EntityInfo info) => info.NpcTroop?.heros is [var leader, ..] ? leader.cfgID : 0;

    protected override void OnLoad()
    {
        // Must be called first, because the widget checks whether the monsters are hidden by the filter.
        RMapEntityManager.I.AddMapEntityShowFilter(EntityInfo, this);
        base.OnLoad();

        den = Stand("Assets/q5/Res/Map/Troop/Den.template");
        string kind = EntityInfo?.NpcTroop?.Type switch
        {
            NpcType.DragonBossGuard => "Guard",
            NpcType.SummonBoss => "Summoned",
            null or NpcType.Classic => "",
            _ => "Boss",
        };
        sign = Stand($"Assets/q5/Res/Map/EntityLod/{kind}NpcTroopLod-1.template");
    }

    protected override void OnDestroy()
    {
        RMapEntityManager.I.RemoveMapEntityShowFilter(this);
        base.OnDestroy();
    }

    protected override void OnRefresh(EntityInfo info)
    {
        Position = info.Position;
        base.OnRefresh(info);
        if (DirectionToOpponent() is { } toOpponent) Face(toOpponent, marches: false);
    }

    /// <summary>Opens the window for this type of monsters.</summary>
    void Open()
    {
        if (EntityInfo?.NpcTroop is not { } troop || CH<CR8NpcTroopClass>.I(troop.npcTroopID) is not { } row)
            return;

        switch (troop)
        {
            case { Type: NpcType.SummonBoss }:
                PopupManager.I.ShowPanel<UIBattleSummonMonsterPop>(
                    new UIBattleSummonMonsterData { entityId = Id, endTime = troop.deadline, config = row });
                break;

            case { Type: NpcType.DragonBossGuard }:
                PopupManager.I.ShowPanel<UIDragonNestGuardPopup>(new UIDragonNestGuardPopupData { entityId = Id, config = row });
                break;

            case { IsRallyNpc: true }:
                PopupManager.I.ShowPanel<UIRallyBattleNpcPop>(
                    new UIRallyBattleNpcData { entityId = Id, endTime = troop.deadline, config = row });
                break;

            default:
                WndMgr.Show<UINpcTroopPopup>(new UIPopMovingBaseData { EntityId = Id });
                break;
        }
    }

    void ShowSign() => sign.Alive?.Active = isSignEnabled && MapMgr.CurrentLod == IconLod;

    SceneObject? Stand(string template)
    {
        var model = ResourceMgr.LoadSceneObject(template);
        model.Alive?.SetParent(Root.ActorNode, keepPlace: false);
        return model;
    }
}
