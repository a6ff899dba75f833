using Skeln.Map;

namespace UI;

public enum DamageType { GeneralAtk, SkillAtk, Cure }

/// <summary>Whose blow it was, as the player sees it.</summary>
public enum DamageObjectType
{
    /// <summary>The player's own was hit.</summary>
    PlayerSelf,

    /// <summary>The player's own has hit another.</summary>
    Enemy,

    Other,
}

/// <summary>Numbers that rise for a moment over what stands on the map; twenty at most.</summary>
public sealed class UIFloatingDamages : UIBase
{
    const int DAMAGE_POOL_SIZE = 20, FirstDamages = 10;

    readonly Queue<UIDamage> damagePool = [];
    readonly List<UIDamage> usedDamage = [];

    [PopupField("animation")] SceneObject damageTemplate;

    int damageCount;

    /// <summary>Shown when it is first asked for.</summary>
    public static UIFloatingDamages Instance =>
        WndMgr.Get<UIFloatingDamages>() is { IsDestroyed: false } layer ? layer : WndMgr.Show<UIFloatingDamages>();

    public override string assetPath => "Map/ui4121FightNumber";
    public override bool SyncLoad => true;
    public override bool MissIfPop => true;
    public override ESortingOrder SortingOrder => ESortingOrder.Map;
    public override int SortingLayer => CustomSortingLayer.SceneEffect;
    public override EPopPanelType PopPanelType => EPopPanelType.PopupNoMask;
    public override WindowTraits Traits => WindowTraits.NeverTop | WindowTraits.Uncounted | WindowTraits.StaysUp;

    /// <summary>Shows the number over the one who was hit, if it is in sight.</summary>
    /// <param name="atkId">0 when nobody has dealt the blow.</param>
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
        while (damageCount < FirstDamages) damagePool.Enqueue(CreateDamage());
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

    /// <summary>Null when all are in the air.</summary>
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

/// <summary>One number. Each kind has a text of its own, and so has what hurts the player.</summary>
public sealed class UIDamage(SceneObject root) : UIWidgetBase(root)
{
    const float Seconds = 1.5f;
    const string Hurt = "ffbbc5";
    const string Skill = "ffff00";
    const string Healed = "8ef3af";

    [PopupField("")] Animation animation;
    [PopupField("lab_pugong")] Text blowText;
    [PopupField("lab_jineng")] Text skillText;
    [PopupField("lab_zhiliao")] Text cureText;
    [PopupField("lab_shouji")] Text hitText;

    float age;

    /// <summary>The point of the map that the number belongs to.</summary>
    public Vector3 RefPosition { get; set; }

    public void SetValue(int value, DamageType damageType, DamageObjectType objectType)
    {
        var (text, color) = (damageType, objectType) switch
        {
            (DamageType.Cure, _) => (cureText, Healed),
            (_, DamageObjectType.PlayerSelf) => (hitText, Hurt),
            (DamageType.SkillAtk, DamageObjectType.Enemy) => (skillText, Skill),
            (DamageType.SkillAtk, _) => (skillText, ""),
            _ => (blowText, ""),
        };

        foreach (var one in (ReadOnlySpan<Text>)[blowText, skillText, cureText, hitText])
            one.SceneObject.Active = one == text;
        text.Value = color == "" ? $"{value}" : ColorText.FormatColorText($"{value}", color);

        age = 0;
        rootObj.Active = true;
        animation.Play("ui_1119_float_word");
    }

    /// <summary>Lets time pass for the number. False once its own is over.</summary>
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
