using Dizi.Game.Data;
using Dizi.Game.Sprite;
using Dizi.Game.Utils;
using static Dizi.ArmyFormationUtils;

namespace Dizi;

// Creates and places the figures of a card, and the object that contains them.
public partial class TBaseArmyFormation
{
    static readonly Bounds pickBox = new(new(0, .2f, 0), new(1.13f, .5f, 1.13f));

    /// <summary>Places the figures on their slots for the next fight. If requested, creates missing ones first.</summary>
    /// <returns>Number of slots that the card occupies.</returns>
    public int InitArmySoldier(bool isCreate)
    {
        BuildFormation(isCreate ? UnitBuilder.Create : null);
        return FormationPosArray.Length;
    }

    /// <summary>Creates the figures of a preview, which don't take part in any battle. The caller has to dispose of the preview.</summary>
    /// <param name="isCreate">If false, only places the existing figures again.</param>
    public void CreatTemporaryActor(bool isCreate = true)
    {
        BuildFormation(isCreate ? CreateSingle : null);
        foreach (var hero in Units.OfType<THero>())
        {
            hero.HeroHpComp.UpdateInfo();
            hero.HeroHpComp.ShowInfo(true);
        }
    }

    /// <param name="create">Creates a figure. If null, only the existing figures are placed.</param>
    void BuildFormation(Func<SpriteData, TActor>? create)
    {
        CreateFormationObject();
        if (create != null) AddFigures(create);
        PlaceFigures();
    }

    void CreateFormationObject()
    {
        if (formationSceneObject == null)
        {
            var root = Owner.IsFromSelf() ? GameInstance.SelfSpriteRootTran : GameInstance.ImageSpriteRootTran;
            formationSceneObject = new SceneObject("", root.SceneObject) { Layer = LayerUtils.LAYER_FORMATION };
            if (Owner.IsFromSelf() && posId != NoPosition)
            {
                var box = formationSceneObject.Add<BoxCollider>();
                box.Center = pickBox.Center;
                box.Size = pickBox.Size;
            }
        }

        PlaceObject(formationSceneObject);
    }

    void PlaceObject(SceneObject carrier)
    {
        carrier.Name = $"{posId}";
        carrier.Transform.LocalPosition = CenterPosition with { Y = FormationGameData.I.GetFormationPos(posId) };
        boxCollider.Alive?.Enabled = armyId != 0;
    }

    void AddFigures(Func<SpriteData, TActor> create)
    {
        while (formationSoliderList.Count < FormationPosArray.Length)
        {
            var data = UnitBuilder.Soldier(id, cfg!, Owner);
            data.Army = this;
            var unit = create(data);
            unit.sceneObject.SetParent(formationSceneObject);
            formationSoliderList.Add(new FormationSolider(id, Owner, unit));
        }
    }

    void PlaceFigures()
    {
        var rotation = FightingCamController.I.FigureRotation;
        foreach (var (unit, slot) in Units.Zip(FormationPosArray))
        {
            unit.Data.Row = row + slot.Row;
            unit.Data.Col = col + slot.Col;

            var place = Vector3.Lerp(
                CenterPosition, GetPlayerArmyWorldPos(anchor, slot.Row, slot.Col), ArmyConfig.Geometry.cellSlotSpacing);
            UnitBuilder.Place(unit, place, GetPlayerSoldierAreaInfo(unit.Data.Row, unit.Data.Col), rotation);
            unit.UpdateAnimImmediately();
            (unit as THero)?.ShowOnBoard(true);
        }
    }

    static TActor CreateSingle(SpriteData data)
    {
        var unit = data.IsHero ? new THero() : new TActor();
        unit.Init(data);
        unit.Startup();
        return unit;
    }
}
