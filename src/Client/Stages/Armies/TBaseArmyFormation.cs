using Dizi.Game.Data;
using Dizi.Game.Sprite;
using Dizi.Game.Sprite.Fight;
using static Dizi.ArmyFormationUtils;

namespace Dizi;

/// <summary>A card in a cell. The cell has one such record for the card, and one for each of its figures.</summary>
public sealed class FormationSolider(long id, IPlayerArmyData owner, TActor? unit = null)
    : Solider(id, TBaseArmyFormation.SeverArmyId2ArmyId(id, owner))
{
    public TActor actor => unit!;
}

/// <summary>One cell of a formation: its card, the figures that stand on its slots, and the object that carries them.</summary>
public partial class TBaseArmyFormation
{
    /// <summary>The position of figures outside the cells, such as previews.</summary>
    public const int NoPosition = -1;

    Vector3 anchor;

    /// <param name="playerArmyData">Null for the player.</param>
    public TBaseArmyFormation(long id, int posId, bool isDeploy, IPlayerArmyData? playerArmyData = null) =>
        ReConstruct(id, posId, isDeploy, playerArmyData);

    public IPlayerArmyData Owner { get; private set; } = PlayerArmyData.SelfPlayer;
    public int posId { get; private set; }
    public bool isDeploy { get; private set; }
    public bool isUnLock { get; set; }

    /// <summary>The row of the first slot, counted over the slots of the whole board.</summary>
    public int row => GetRowByPosID(posId);

    /// <summary>The column of the first slot, counted like <see cref="row"/>.</summary>
    public int col => GetColByPosID(posId);

    public Vector3 CenterPosition =>
        GetPlayerArmyWorldPos(anchor, (ArmyConfig.GridCellRowNum - 1) / 2f, (ArmyConfig.GridCellColNum - 1) / 2f);

    /// <summary>Contains the figures. Named after the position id.</summary>
    public SceneObject? formationSceneObject { get; protected set; }

    public BoxCollider? boxCollider => formationSceneObject.Alive?.Find<BoxCollider>();

    /// <summary>The card; null in an empty cell.</summary>
    public FormationSolider? formationSolider { get; private set; }

    /// <summary>The figures, in the order of their slots.</summary>
    public List<FormationSolider> formationSoliderList { get; } = [];

    /// <summary>The army id or hero id; 0 in an empty cell.</summary>
    public long id => formationSolider?.id ?? 0;

    public int armyId => formationSolider?.armyId ?? 0;
    public CArmy? cfg => formationSolider?.cfg;
    public int level => formationSolider?.level ?? 0;
    public int soliderCount => cfg?.ArmyCount ?? 0;
    public bool isInit => formationSolider != null;
    public bool IsHero => id > ArmyConfig.MaxArmyId;

    /// <summary>Whether the object with the figures is hidden, for example while the soldier is still on its way to the cell.</summary>
    public bool IsHidden => formationSceneObject.Alive?.Active == false;

    public (int Row, int Col)[] FormationPosArray => GetArmyFormationPosArray(soliderCount);

    IEnumerable<TActor> Units => formationSoliderList.Select(figure => figure.actor);

    /// <summary>Returns the army row id for an id in that owner's formation; 0 for none.</summary>
    public static int SeverArmyId2ArmyId(long svrArmyId, IPlayerArmyData playerArmyData)
    {
        if (svrArmyId <= ArmyConfig.MaxArmyId) return (int)Math.Max(0, svrArmyId);
        if (playerArmyData.GetHeroById(svrArmyId) is not { } hero) return 0;
        if (CH<CR8Hero>.I(hero.ModelId) is { } row) return row.ArmyId;

        D.Error($"配置错误 hero.CfgId={hero.ModelId}");
        return 0;
    }

    /// <summary>Changes the cell's card, position and owner. Doesn't create the new figures yet.</summary>
    public void ReConstruct(long id, int posId, bool isDeploy, IPlayerArmyData? playerArmyData = null)
    {
        ClearSoldiers();
        Owner = playerArmyData ?? PlayerArmyData.SelfPlayer;
        this.isDeploy = isDeploy;
        formationSolider = id > 0 ? new FormationSolider(id, Owner) : null;
        UpdateSoldiers(posId);
    }

    /// <summary>Puts a card into a cell of the board and creates its figures. During a fight, they stay hidden.</summary>
    public void CreatNewActor(long id, int posId)
    {
        ReConstruct(id, posId, isDeploy, Owner);
        InitArmySoldier(isCreate: true);
        SetActive(true);
        if (!SceneBattleManager.I.IsInBattle) return;

        foreach (var unit in Units) unit.VisibleComp.Visible = false;
    }

    /// <summary>
    /// Recreates the hero's figure if the hero's skill has improved, since a figure keeps the skill that it was created with.
    /// </summary>
    public void RebuildHero()
    {
        if (!IsHero || Owner.GetHeroById(id) is not { } hero) return;

        if (Units.FirstOrDefault()?.Data.heroSkill is not { } currentSkill) return;

        int skillNow = cfg!.HeroSkill + hero.SkillLevel;
        if (currentSkill.SkillID != skillNow) CreatNewActor(id, posId);
    }

    /// <summary>Moves the cell to a position, along with its figures.</summary>
    public void UpdateSoldiers(int posId)
    {
        this.posId = posId;
        anchor = Owner.IsFromSelf() ? GetArmyCellCenterPos(posId) : GetArmyImageCellCenterPos(posId);
        if (formationSceneObject == null) return;

        PlaceObject(formationSceneObject);
        PlaceFigures();
    }

    /// <summary>Brings the strength of the figures up to date before a fight.</summary>
    public void UpdateFormationSoliderListData(int cityLevel)
    {
        foreach (var unit in Units) UnitBuilder.Train(unit.Data, cityLevel);
    }

    public void SetActorRotation(Vector3 rotation)
    {
        foreach (var unit in Units) unit.AnimComp.SetAnimRotation(rotation);
    }

    public void ArmyChangeWinState()
    {
        foreach (var unit in Units.Where(unit => !unit.Data.IsKilled)) unit.StateComp.Win();
    }

    public void SetActive(bool isActive) => formationSceneObject.Alive?.Active = isActive;

    public List<TActor> GetMatrixActors() => [.. Units];

    public TActor? FindFirstActiveActorInArmyFormation() => Units.FirstOrDefault(unit => !unit.Data.IsDie);

    /// <summary>Empties the cell and destroys its figures.</summary>
    public void ClearSoldiers()
    {
        foreach (var unit in Units.Where(unit => !unit.IsDestroy))
        {
            SpriteManager.I.ClearSprite(unit);
            unit.Dispose();
        }

        formationSoliderList.Clear();
        formationSolider = null;
        boxCollider.Alive?.Enabled = false;
    }

    public void Dispose()
    {
        ClearSoldiers();
        formationSceneObject.Alive?.Destroy();
        formationSceneObject = null;
    }
}
