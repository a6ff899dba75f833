using Skeln.Map;

namespace UI;

public enum DamageType { GeneralAtk, SkillAtk, Cure }

/// <summary>Who has been hit, from the player's point of view.</summary>
public enum DamageObjectType
{
    /// <summary>The player has been hit.</summary>
    PlayerSelf,

    /// <summary>The player has hit another unit.</summary>
    Enemy,

    Other,
}

/// <summary>Damage numbers that float up from objects on the map, at most twenty at a time. The game doesn't show any.</summary>
public sealed class UIFloatingDamages : UIBase
{
    const int DAMAGE_POOL_SIZE = 20, PreloadedDamages = 10;

    readonly Queue<UIDamage> damagePool = [];
    readonly List<UIDamage> usedDamage = [];

    [PopupField("animation")] SceneObject damageTemplate;

    int damageCount;

    /// <summary>The layer. Created and shown if there is none.</summary>
    public static UIFloatingDamages Instance =>
        WndMgr.Get<UIFloatingDamages>() is { IsDestroyed: false } layer ? layer : WndMgr.Show<UIFloatingDamages>();

    public override string assetPath => "Map/ui4121FightNumber";
    public override bool SyncLoad => true;
    public override bool MissIfPop => true;
    public override ESortingOrder SortingOrder => ESortingOrder.Map;
    public override int SortingLayer => CustomSortingLayer.SceneEffect;
    public override EPopPanelType PopPanelType => EPopPanelType.PopupNoMask;
    public override WindowTraits Traits => WindowTraits.NeverTop | WindowTraits.Uncounted | WindowTraits.StaysUp;

    /// <param name="atkId">Id of the attacker; 0 for none.</param>
    public void ShowDamage(long atkId, long defId, int value, DamageType type)
    {
        if (RMapEntityManager.I.GetEntity(defId) is { } target)
            ShowDamage(atkId, defId, value, type, target.Position);
    }

    public void ShowDamage(long atkId, long defId, int value, DamageType type, Vector3 position)
    {
        if (value == 0 || !IsShow || GetDamage() is not { } number) return;

        usedDamage.Add(number);
        number.RefPosition = position;
        number.Follow(canvas!);
        number.SetValue(value, type, GetDamageObjectType(atkId, defId));
    }

    protected override void OnLoad()
    {
        damageTemplate.Active = false;
        while (damageCount < PreloadedDamages) damagePool.Enqueue(CreateDamage());
    }

    protected override void OnShown() => UpdateEnable = true;

    protected override void OnHidden(bool isClearAll)
    {
        while (usedDamage is [.., var last]) ReleaseDamage(last);
    }

    protected override void Update(float deltaTime)
    {
        for (int i = usedDamage.Count - 1; i >= 0; i--)
        {
            var number = usedDamage[i];
            if (number.Live(deltaTime))
                number.Follow(canvas!);
            else
                ReleaseDamage(number);
        }
    }

    static DamageObjectType GetDamageObjectType(long atkId, long defId)
    {
        if (LMapEntityManager.I.GetEntityInfo(defId)?.IsPlayerSelfOwned == true)
            return DamageObjectType.PlayerSelf;

        return LMapEntityManager.I.GetEntityInfo(atkId)?.IsPlayerSelfOwned == true ? DamageObjectType.Enemy : DamageObjectType.Other;
    }

    /// <summary>Returns an unused number; null if all are in use.</summary>
    UIDamage? GetDamage()
    {
        if (damagePool.TryDequeue(out var idle)) return idle;

        return damageCount < DAMAGE_POOL_SIZE ? CreateDamage() : null;
    }

    UIDamage CreateDamage()
    {
        var copy = damageTemplate.Clone(sceneObject);
        copy.Name = $"ui_damage_{damageCount++}";
        return new(copy);
    }

    void ReleaseDamage(UIDamage number)
    {
        number.rootObj.Active = false;
        usedDamage.Remove(number);
        damagePool.Enqueue(number);
    }
}

/// <summary>A floating number. There is a separate label for each type of damage, and one for damage to the player.</summary>
public sealed class UIDamage(SceneObject root) : UIWidgetBase(root)
{
    const float Seconds = 1.5f;
    const string Hurt = "ffbbc5";
    const string Skill = "ffff00";
    const string Healed = "8ef3af";

    [PopupField("")] Animation animation;
    [PopupField("lab_pugong")] Text attackText;
    [PopupField("lab_jineng")] Text skillText;
    [PopupField("lab_zhiliao")] Text healText;
    [PopupField("lab_shouji")] Text hitText;

    float age;

    /// <summary>World position at which the number is shown.</summary>
    public Vector3 RefPosition { get; set; }

    public void SetValue(int value, DamageType damageType, DamageObjectType objectType)
    {
        var (text, color) = (damageType, objectType) switch
        {
            (DamageType.Cure, _) => (healText, Healed),
            (_, DamageObjectType.PlayerSelf) => (hitText, Hurt),
            (DamageType.SkillAtk, DamageObjectType.Enemy) => (skillText, Skill),
            (DamageType.SkillAtk, _) => (skillText, ""),
            _ => (attackText, ""),
        };

        foreach (var one in (ReadOnlySpan<Text>)[attackText, skillText, healText, hitText])
            one.SceneObject.Active = one == text;
        text.Value = color == "" ? $"{value}" : ColorText.FormatColorText($"{value}", color);

        age = 0;
        rootObj.Active = true;
        animation.Play("ui_1119_float_word");
    }

    /// <summary>Returns false once the number's time is up.</summary>
    internal bool Live(float deltaTime)
    {
        age += deltaTime;
        return age < Seconds;
    }

    internal void Follow(Canvas canvas)
    {
        if (MapMgr.MapCamera.Alive is { } camera)
            rootObj.RectTransform.AnchoredPosition = UIHelper.WorldToUIPoint(canvas, RefPosition, camera);
    }
}
