using G4;
using Skeln.Map;

namespace Render;

/// <summary>A troop on the map. Its figures are only visible when the camera is low. From higher up, an icon may represent it.</summary>
public abstract class EntityTroopBase(long id) : Entity(id)
{
    /// <summary>The highest level of detail at which the figures are visible.</summary>
    protected const int MaxNearLod = 3;

    /// <summary>Minimum distance between the figures of two fighting troops, in units.</summary>
    const float FightingDistance = 5;

    /// <summary>How long the figures take to grow when they appear, and to shrink when they disappear, in seconds.</summary>
    const float GrowthTime = .17f;

    static readonly Vector2 size = new(4.4f, 3.4f), giantSize = new(11, 12);

    SceneObject? figuresRoot;
    Vector3 lastDirection = -Vector3.UnitX;
    bool inBattleState;

    /// <summary>The members for which the current figures were created; null if there are none yet.</summary>
    (int Hero, int Soldiers, int DragonLevel, string ClothColor)? shown;

    /// <summary>Current size of the figures while they appear or disappear, from 0 to 1.</summary>
    float grown;

    /// <summary>The troop's figures.</summary>
    public Troop TroopController { get; private set; } = null!;

    public override Vector3 VisualPosition => Position + (figuresRoot.Alive?.Transform.LocalPosition ?? default);

    public bool IsFighting => EntityInfo?.IsInBattle() == true;

    /// <summary>The names of its formations in peace and in a fight.</summary>
    protected virtual (string Peace, string Fight) TroopFormation => ("PlayerTroopMarch", "PlayerTroopAttack");

    protected virtual FormationType FormationType => FormationType.PlayerTroopSolo;

    protected abstract string ClothColor { get; }

    /// <summary>Name of the pictures for a giant who stands alone; null for a hero with soldiers.</summary>
    protected virtual string? Giant => null;

    /// <summary>The row of its hero; 0 for none.</summary>
    protected abstract int LeaderOf(EntityInfo info);

    /// <summary>Whether the figures are hidden at any camera height, such as while the troop is in a building.</summary>
    protected virtual bool IsInside => false;

    bool AreFiguresVisible => MapMgr.CurrentLod <= MaxNearLod && !IsInside;

    protected internal override bool IsInView => !IsInside && base.IsInView;

    /// <summary>The figures get larger with the camera height, so the area that can be tapped does too.</summary>
    public override bool IsHitBy(Vector3 ground)
    {
        const float feet = 1.4f;
        if (!AreFiguresVisible) return false;

        var place = (ground - VisualPosition) / TroopController.GetTroopUnitScale(MapCameraMgr.currentCameraHeight);
        var picture = Giant == null ? size : giantSize;
        return MathF.Abs(place.X) <= picture.X / 2 && place.Z >= -feet && place.Z <= picture.Y;
    }

    public override void SetZoom(float zoom) => Rescale();

    public override void Update(float deltaTime)
    {
        Grow(deltaTime / GrowthTime);
        if (figuresRoot.Alive is { Active: true }) TroopController.Update(deltaTime);
    }

    public override void Attack(long target)
    {
        if (!IsInView || RMapEntityManager.I.GetEntity(target) is not { } opponent) return;

        Face(opponent.Position - Position, marches: false);
        TroopController.Attack(target, opponent.VisualPosition - VisualPosition);
        (opponent as EntityTroopBase)?.TroopController.UnderAttack();
    }

    /// <summary>Makes one kind of soldiers attack one kind in another troop. Both are given by their table rows.</summary>
    public void Attack(int soldierId, long target, int targetSoldierId)
    {
        if (!IsInView || RMapEntityManager.I.GetEntity(target) is not EntityTroopBase opponent) return;
        if (CH<CSoldier>.I(soldierId) is not { } own || CH<CSoldier>.I(targetSoldierId) is not { } other) return;

        Face(opponent.Position - Position, marches: false);
        TroopController.Attack(own.Category, opponent.TroopController, other.Category);
    }

    /// <summary>Returns the positions of the troop's living soldiers with that row.</summary>
    public List<Vector3> GetSoldierPositions(int soldierId) =>
    [
        .. from soldier in TroopController.GetAllSoldiers()
           where !soldier.IsDead && soldier.SoldierId == soldierId
           select soldier.Position,
    ];

    public override void CastSkill(int skillId, long target)
    {
        base.CastSkill(skillId, target);
        TroopController.CastSkill();
    }

    public override void UpdateFight(long maxHp, long curHp)
    {
        if (maxHp > 0) TroopController.CheckSoldierDead((float)curHp / maxHp);
    }

    public void ShowVictoryEffect(IReadOnlyList<TypIDVal> spoils)
    {
        UIFightHead.I.ShowResult(VisualPosition, isVictory: true, spoils);
        TroopController.Cheer();
        Perform("s_victory");
    }

    public void ShowDefeatEffect()
    {
        UIFightHead.I.ShowResult(VisualPosition, isVictory: false, []);
        Perform("s_defeat");
    }

    /// <summary>Called when the player has defeated this troop.</summary>
    public void ShowDeathEffect()
    {
        TroopController.CheckSoldierDead(0);
        Perform("s_defeat");
    }

    /// <summary>Called when the troop has no soldiers left.</summary>
    public void ShowRetreatEffect() => Perform("s_retreat");

    /// <summary>Returns the vector to the opponent; null if the troop isn't fighting or the opponent is unknown.</summary>
    protected Vector3? DirectionToOpponent()
    {
        if (!IsFighting || LMapEntityManager.I.GetEntityInfo(EntityInfo!.TargetId()) is not { } opponent) return null;

        return opponent.Position - EntityInfo.Position;
    }

    protected override void OnLoad()
    {
        Position = EntityInfo?.Position ?? default;
        figuresRoot = new SceneObject("Figures", Root.ActorNode) { Active = false };
        TroopController = new Troop(Id, figuresRoot);
        Grow(1);
        UIMapWidgets.Instance.AddWidget(this, isForce: false);
    }

    protected override void OnRefresh(EntityInfo info)
    {
        bool isFighting = IsFighting;
        TroopController.SetFormation(isFighting ? TroopFormation.Fight : TroopFormation.Peace);
        Rescale();
        CreateTroopUnit(info);
        if (inBattleState && !isFighting) TroopController.Restore();
        inBattleState = isFighting;
    }

    protected override void OnDestroy()
    {
        TroopController.Destroy();
        WndMgr.GetProxy<UIMapWidgets>()?.RemoveWidget(Id);
    }

    protected void Face(Vector3 direction, bool marches)
    {
        if (direction.XZ.LengthSquared() > .001f) lastDirection = direction;
        TroopController.Face(lastDirection, marches);
    }

    /// <summary>Moves the figures back if the opponent is too close.</summary>
    protected void KeepDistance(Vector3? offsetToOpponent)
    {
        var step = Vector3.Zero;
        if (offsetToOpponent is { } offset && offset.Length() < FightingDistance)
            step = offset - lastDirection.Unit * FightingDistance;

        figuresRoot.Alive?.Transform.LocalPosition = step;
    }

    void Grow(float step)
    {
        float targetScale = AreFiguresVisible ? 1 : 0;
        if (grown == targetScale) return;

        grown = Math.Clamp(grown + (targetScale > grown ? step : -step), 0, 1);
        figuresRoot.Alive?.Active = grown > 0;
        Rescale();
    }

    /// <summary>Scales the figures with the camera height, to keep them recognisable.</summary>
    void Rescale() =>
        figuresRoot.Alive?.Transform.LocalScale = new(grown * TroopController.GetTroopUnitScale(MapCameraMgr.currentCameraHeight));

    /// <summary>
    /// Creates new figures if the troop's members have changed. Not during a fight, because that would bring dead soldiers back to life.
    /// </summary>
    void CreateTroopUnit(EntityInfo info)
    {
        int hero = LeaderOf(info);
        int dragonLevel = info.owner?.dragonLevel ?? 0;
        var figures = GetShownSoldiers(info);
        var members = (hero, figures.Count, dragonLevel, ClothColor);

        bool isFirst = shown == null;
        if (members == shown || (inBattleState && !isFirst)) return;

        shown = members;
        if (Giant is { } giant)
            TroopController.CreateGiant(giant);
        else
            TroopController.CreateTroop(hero, figures, ClothColor, dragonLevel);

        TroopController.Face(DirectionToOpponent() ?? lastDirection, marches: false);
        TroopController.Appear(isFirst && HasJustDeparted(info));
    }

    static bool HasJustDeparted(EntityInfo info)
    {
        const int milliseconds = 2000;
        return info.IsMoving && GameTime.Time - info.GetPathStartTime() < milliseconds;
    }

    /// <summary>Returns the soldiers to show, starting with the last group. Without enough space, the first groups are cut.</summary>
    List<int> GetShownSoldiers(EntityInfo info)
    {
        var groups = info.GetDisplaySoldiers();
        int places = FormationUtils.GetDisplayCount(FormationType, groups.Sum(group => group.SoldierCount));
        List<int> kinds = [];
        foreach (var group in Enumerable.Reverse(groups))
            kinds.AddRange(Enumerable.Repeat(group.ID, Math.Min(group.SoldierCount, places - kinds.Count)));
        return kinds;
    }
}
