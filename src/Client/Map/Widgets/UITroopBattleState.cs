namespace UI;

/// <summary>
/// Somebody who fights: a portrait in an arc that shows what is left of them. It stands behind them, as seen from the opponent.
/// </summary>
public sealed class UITroopBattleState : UIWidgetBase
{
    const string Head = "cont_head/sp_head_di";

    const float ArrowOffset = 200;
    const float UseTime = 1;

    /// <summary>A foe's red would be lost on the dark plate of the name.</summary>
    const string Mine = "1be145", Foe = "e33535", FoeName = "fb9b9e";

    readonly EntityInfo entityInfo;
    readonly bool isOwn;
    readonly StrengthArc strength;

    [PopupField("cont_head")] RectTransform head;
    [PopupField("sp_arrow")] Image arrow;
    [PopupField(Head + "/sp_head")] Image portrait;
    [PopupField("cont_head/sp_name_di")] SceneObject namePlate;
    [PopupField("cont_head/sp_name_di/lab_name")] Text name;
    [PopupField("cont_head/sp_name_di/lab_num")] Text number;

    /// <summary>Seconds since the portrait came.</summary>
    float sinceStart;

    public UITroopBattleState(SceneObject root, EntityInfo entity) : base(root)
    {
        entityInfo = entity;
        isOwn = entity.IsPlayerSelfOwned;
        strength = new StrengthArc(root.Child(Head), isOwn, ShareAtStart(entity));
        Dress();
    }

    /// <summary>How much is left of somebody as the fight begins: earlier ones may have worn a guard down.</summary>
    static float ShareAtStart(EntityInfo entity)
    {
        if (entity.NpcTroop is not { } band) return 1;

        int full = TableSet.Current.MonsterPower(band.npcTroopID, band.level);
        return full > 0 ? Math.Clamp((float)band.power / full, 0, 1) : 1;
    }

    /// <summary>False once the one who fights is gone. If he isn't shown yet, he will be in a moment.</summary>
    internal bool Follow(UIFightHead layer, float deltaTime)
    {
        var fighter = RMapEntityManager.I.GetEntity(entityInfo.ID);
        rootObj.Active = fighter != null;
        if (fighter == null) return LMapEntityManager.I.GetFightTroop().ContainsKey(entityInfo.ID);

        // While the player has its orders open, they stand where the name would be.
        namePlate.Active = fighter is not EntityPlayerTroop { IsChosen: true };

        var place = layer.PointOf(fighter.Standing);
        rootObj.RectTransform.AnchoredPosition = place;

        var opponent = RMapEntityManager.I.GetEntity(entityInfo.TargetId());
        StepAside(opponent == null ? default : place - layer.PointOf(opponent.Standing), deltaTime);
        PointAtFighter(opponent != null);

        strength.Update(deltaTime);
        return true;
    }

    /// <summary>Moves the portrait away from the opponent, so that both portraits are seen.</summary>
    void StepAside(Vector2 way, float deltaTime)
    {
        var aside = way == default ? default : Vector2.Normalize(way) * ArrowOffset;
        sinceStart += deltaTime;
        head.AnchoredPosition = Vector2.Lerp(head.AnchoredPosition, aside, Math.Min(1, sinceStart / UseTime));
    }

    /// <summary>The portrait has a tip on the side where the one who fights stands.</summary>
    void PointAtFighter(bool shown)
    {
        const float portraitHeight = 70, figureHeight = 40, rim = 88;
        arrow.SceneObject.Active = shown;
        var middle = head.AnchoredPosition + new Vector2(0, portraitHeight);
        var way = Vector2.Normalize(new Vector2(0, figureHeight) - middle);
        arrow.RectTransform.AnchoredPosition = middle + way * rim;
        arrow.RectTransform.LocalEuler = new(0, 0, float.RadiansToDegrees(MathF.Atan2(way.X, -way.Y)));
    }

    void Dress()
    {
        rootObj.Child($"{Head}/Overlay_self").Active = isOwn;
        rootObj.Child($"{Head}/Overlay_enemy").Active = !isOwn;

        number.Value = "";
        head.AnchoredPosition = default;
        ShowName();
        ShowPortrait();
        rootObj.Child(Head).OnClick(() =>
        {
            if (!RMap.IsPlacing) RMapEntityManager.I.GetEntity(entityInfo.ID)?.OnClick();
        });
    }

    /// <summary>
    /// Shows the name, green for the player's own and red for those who fight them. The portrait's tip has the same colour.
    /// </summary>
    void ShowName()
    {
        string owner = entityInfo.GetOwnerName();
        if (isOwn)
        {
            name.Value = ColorText.FormatColorText(owner, Mine);
            arrow.Color = Color.Parse(Mine);
        }
        else if (entityInfo.IsEnemy())
        {
            name.Value = ColorText.FormatColorText(owner, FoeName);
            arrow.Color = Color.Parse(Foe);
        }
        else
        {
            name.Value = UIHelper.PlainName(owner);
            arrow.Color = Color.White;
        }
    }

    /// <summary>Shows the one who leads; over a city, and over those who defend it, its owner.</summary>
    void ShowPortrait()
    {
        var city = LMapEntityManager.I.GetEntityInfo(entityInfo.PlayerTroop?.defendCityId ?? 0);
        var heroes = entityInfo.PlayerTroop?.heros ?? entityInfo.NpcTroop?.heros;
        int leader = heroes is [var first, ..] ? first.cfgID : entityInfo.RallyTroop?.GetRallyTroopHeroCfgId() ?? 0;
        bool isGiant = entityInfo.NpcTroop is { Type: not NpcType.Classic };
        if (city == null && !isGiant && CH<CR8Hero>.I(leader) is { } hero)
            portrait.Picture = ResourceMgr.LoadSprite($"Art/{hero.BattleIcon}");
        else
            UIHelper.SetImage(portrait, (city ?? entityInfo).GetOwnerAvatarDisplayKey(), "PlayerHead");
    }

    [PopupEvent(TEventType.EntityHpMp)]
    void OnEntityHpMp(long id, long most, long left)
    {
        if (id != entityInfo.ID || most <= 0) return;

        // Monsters aren't counted, and strangers don't tell how many they are.
        bool isKnown = isOwn || entityInfo.RallyTroop?.ContainsPlayerSelfTroop == true;
        if (entityInfo.NpcTroop == null) number.Value = isKnown ? $"{left}" : "????";

        strength.Hit((float)left / most);
    }
}
