using Dizi.Game.Sprite;
using Dizi.Game.Utils;
using Dizi.UIComponent;
using static Dizi.Game.Sprite.SpriteConfig;
using static Dizi.Game.State.SoliderPrewarBehaviorEnum;

namespace Dizi.UI;

/// <summary>
/// Tells about the soldier on whom the mouse rests or a finger is held: on the board, in the camp, among the enemies. An enemy can't be
/// moved, so a click asks about him, too. The card takes no touches and goes at the next move, so nobody who merges has it in his way.
/// </summary>
public sealed class SoldierCard(SceneObject root) : UIWidgetBase(root)
{
    const float RestSeconds = .6f;

    /// <summary>How far the mouse may move and still rests.</summary>
    const float Tremor = 4;

    /// <summary>In units: how far the card stays above or below the pointer, and from the sides of the screen.</summary>
    const float Above = 90, Below = 70, Rim = 16;

    /// <summary>In units over the middle of the screen. Above a higher soldier the tallest card would lie on the upper bar.</summary>
    const float Highest = 280;

    [PopupField("Who/Kind")] Text kind;
    [PopupField("Who/Level")] Text level;
    [PopupField("About")] Text about;
    [PopupField("Figures/Health/Figure")] Text health;
    [PopupField("Figures/Blow/Figure")] Text blow;
    [PopupField("Reach/Words")] Text reach;
    [PopupField("First/Words")] Text first;
    [PopupField("Best")] SceneObject best;
    [PopupField("Worst")] SceneObject worst;

    readonly List<SceneObject> hits = [];
    Vector2 pointer;
    float rested;
    bool isPressed;

    /// <summary>The card comes as soon as the pointer has rested long enough.</summary>
    bool mayShow;

    /// <summary>Runs in every frame in which the player looks at the soldiers before a fight.</summary>
    public void Follow(float seconds)
    {
        bool wasPressed = isPressed;
        isPressed = !Input.Touches.IsEmpty;
        bool hasPressChanged = isPressed != wasPressed;
        bool hasMoved = isPressed ? UIInput.IsDrag(pointer, Input.Pointer) : Vector2.Distance(pointer, Input.Pointer) > Tremor;

        if (hasPressChanged || hasMoved || Input.Wheel != 0)
            BeginRest(hasPressChanged);
        else if (mayShow)
            Rest(seconds);
    }

    /// <summary>Hides the card while the board isn't there. When it opens under the mouse, only the next move asks for a card.</summary>
    public void Wait()
    {
        isPressed = !Input.Touches.IsEmpty;
        pointer = Input.Pointer;
        mayShow = false;
        Hide();
    }

    void BeginRest(bool hasPressChanged)
    {
        bool isClick = hasPressChanged && !isPressed && mayShow;

        // The card waits for a new press or for a mouse that has moved on by itself: neither a drag nor its end brings it.
        mayShow = hasPressChanged ? isPressed : !isPressed;
        pointer = Input.Pointer;
        rested = 0;
        Hide();
        if (isClick && Pointed() is { } clicked && !clicked.SourcePlayerArmyData.IsFromSelf())
            Show(clicked);
    }

    void Rest(float seconds)
    {
        rested += seconds;
        if (rested < RestSeconds) return;

        // The card asks again and again: a key may have merged the soldier, or closed the camp.
        rested = 0;
        if (Pointed() is { } soldier)
            Show(soldier);
        else
            Wait();
    }

    void Hide() => rootObj.Active = false;

    /// <summary>The soldier under the pointer, as he would fight now.</summary>
    SpriteData? Pointed()
    {
        UIInput.Hits(pointer, hits);
        if (hits is [var top, ..])
            return top.FindAbove<UIDrag>() is { ArmyId: > 0 } card ? DataOf(card.Id, card.ArmyId, PlayerArmyData.SelfPlayer) : null;

        if (InputMgr.I.SynthesisCtrl.Pointed is { } cell) return DataOf(cell.id, cell.armyId, cell.Owner);

        var enemy = LayerUtils.GetSceneObjectByRaycast(GameInstance.MainCamera!, pointer, LayerUtils.CLICK_SPRITE_RAY_LAYER);
        if (enemy == null) return null;

        return SpriteManager.I[SpriteCampEnum.CAMP_ENEMY].Active.FirstOrDefault(unit => unit.sceneObject.Holds(enemy))?.Data;
    }

    static SpriteData? DataOf(long id, int armyId, IPlayerArmyData owner) =>
        CH<CArmy>.I(armyId) is { } row ? UnitRecipe.Soldier(id, row, owner) : null;

    void Show(SpriteData soldier)
    {
        var row = soldier.ArmyTable;
        var owner = soldier.SourcePlayerArmyData;
        var hero = soldier.IsHero ? owner.GetHeroById(soldier.HeroID) : null;
        kind.Value = hero?.Name ?? LocalizationMgr.Get(row.Name) + (row.ArmyCount > 1 ? $" x{row.ArmyCount}" : "");
        level.Value = LocalizationMgr.Format("ui_soldier_text_level", hero?.Level ?? row.Quality);
        about.Value = LocalizationMgr.Get(row.Desc);
        reach.Value = LocalizationMgr.Get(row.StrikesFromAfar ? "Soldier_card_far" : "Soldier_card_near");
        first.Value = LocalizationMgr.Get(FirstTarget(row.BeginTarget));

        // What a merge brings concerns only the player's own.
        bool canMerge = owner.IsFromSelf() && hero == null;
        ShowFigures(soldier, canMerge ? DataOf(row.Id + 1, row.Id + 1, owner) : null);

        var match = CH<CArmyMatch>.I(row.ArmyType);
        ShowKinds(best, match?.Best);
        ShowKinds(worst, match?.Worst);

        // The card says the name itself, and would lie over the label.
        if (InputMgr.I.SynthesisCtrl is { IsActorDraging: false } board) board.OperateBag?.OnPointedAt(null);
        Place();
    }

    /// <param name="merged">What two of them become; null if that isn't told.</param>
    void ShowFigures(SpriteData soldier, SpriteData? merged)
    {
        health.Value = Figure(SPRITE_MAX_HP);
        blow.Value = Figure(SPRITE_ATK);

        string Figure(int attribute)
        {
            string now = ResourceUtils.GetResourceShowStr(soldier.GetAttribute(attribute));
            if (merged == null) return now;

            string then = ResourceUtils.GetResourceShowStr(merged.GetAttribute(attribute));
            return $"{now} {UIHelper.Colored($"→ {then}", "good")}";
        }
    }

    static string FirstTarget(int opening) => (Game.State.SoliderPrewarBehaviorEnum)opening switch
    {
        BEHAVIOR_FRONT_NEAREST or BEHAVIOR_FRONT_FRONT or BEHAVIOR_FRONT_FRONT_POINT => "Soldier_card_first_front",
        BEHAVIOR_FRONT_MIDDLE => "Soldier_card_first_middle",
        BEHAVIOR_FRONT_MIDDLE_OUTSIDE => "Soldier_card_first_flank",
        BEHAVIOR_BACK_FARTHEST or BEHAVIOR_FRONT_BACK or BEHAVIOR_FRONT_BACK_VERTEX => "Soldier_card_first_back",
        _ => "Soldier_card_first_nearest",
    };

    static void ShowKinds(SceneObject line, List<int>? cards)
    {
        line.Active = cards is [_, ..];
        if (!line.Active) return;

        line.Get<Text>("Words").Value = string.Join(
            LocalizationMgr.Get("Soldier_card_and"), cards!.Select(card => LocalizationMgr.Get(CH<CArmy>.I(card)?.Name ?? "")));
    }

    /// <summary>Puts the card over the soldier, or under one who stands high.</summary>
    void Place()
    {
        var rect = rootObj.RectTransform;
        var screen = rootObj.Parent!.RectTransform;
        var room = screen.Rect;
        screen.ScreenToLocal(pointer, rootObj.FindAbove<Canvas>()!.EventCamera, out var place);
        place -= room.Center;
        bool isHigh = place.Y > Highest;
        float side = room.Width / 2 - rect.Rect.Width / 2 - Rim;
        rect.Pivot = new(.5f, isHigh ? 1 : 0);
        rect.AnchoredPosition = new(Math.Clamp(place.X, -side, side), place.Y + (isHigh ? -Below : Above));
        rootObj.Active = true;
    }
}
