namespace UI;

public sealed class UIHeroSkillTipsData : UIData
{
    public bool isActiveSkill;

    /// <summary>Id of the skill. Its last digit is the level reached; 0 for none.</summary>
    public int skillId;

    public int heroCfgId;

    /// <summary>World position of the skill's icon.</summary>
    public Vector3 Pos;

    /// <summary>Offset from there to the tip of the arrow, in UI units.</summary>
    public Vector3 PosOffset;

    /// <summary>Side of the tooltip on which the arrow is, if there is room. Left and right are treated as down.</summary>
    public ArrowDir ArrowDir;
}

/// <summary>Tooltip with the levels of a hero's skill.</summary>
public sealed class UIHeroSkillTips : UIBase
{
    const string Body = "Touch/centre_other";
    const int MaxLevel = 4;

    [PopupField(Body)] RectTransform root;
    [PopupField(Body + "/TopInfo/NameText")] Text nameText;
    [PopupField(Body + "/TopInfo/SkillTypeText")] Text skillTypeText;
    [PopupField(Body + "/TopInfo/Desc/Text")] Text skillLv1DescText;
    [PopupField(Body + "/DescText")] Text skillDescText;

    SpeechBubble bubble = null!;
    BubbleLifetime life = null!;

    public override string assetPath => "Other/UIHeroSkillTips";
    public override bool IsPopup => true;
    public override bool SyncLoad => true;
    public override bool UseDefaultUIRoot => false;
    public override EPopPanelType PopPanelType => EPopPanelType.PopupNoMask;
    public override ESortingOrder SortingOrder => ESortingOrder.MaxOrder;

    protected override void OnLoad()
    {
        string[] sides = ["left", "right", "top", "bottom"];
        bubble = new(root, [.. sides.Select(side => root.SceneObject.Child($"cont_arrows/arrow_{side}"))]);
        sceneObject.Child("Touch").OnClick(CloseSelf);
    }

    protected override void OnShown()
    {
        life = new();
        UpdateEnable = true;
        root.SceneObject.Active = InitData is UIHeroSkillTipsData;
        if (InitData is not UIHeroSkillTipsData tips) return;

        Fill(tips);
        rectTransform.LayoutNow();
        var side = tips.ArrowDir == ArrowDir.Top ? ArrowDir.Top : ArrowDir.Down;
        bubble.PointAt(bubble.Locate(tips.Pos) + tips.PosOffset.XY, side, tips.PosOffset.XY * 2);
    }

    protected override void Update(float deltaTime)
    {
        if (life.IsOver(Input.PointerDown)) CloseSelf();
    }

    static string UnlockNote(HeroSkill skill, int level) =>
        skill.HeroLevelFor(level) is { } heroLevel
            ? $"<color=#FF9C8A>{UIHelper.Aside(LocalizationMgr.Format("Hero_Skill_Unlock_Tips", heroLevel))}</color>"
            : "";

    static string Line(HeroSkill skill, int level, bool isReached)
    {
        var (textColor, numberColor) = isReached ? ("afd0ff", "43ff35") : ("b5b5b5", "6fbf68");
        string note = isReached ? "" : UnlockNote(skill, level);
        string title = $"<b><i>{LocalizationMgr.Format("ui_soldier_text_level", level)}</i></b>";
        return $"<color=#{textColor}>{UIHelper.Pair(title, skill.Describe(level, numberColor))}</color>{note}";
    }

    void Fill(UIHeroSkillTipsData tips)
    {
        int reached = tips.skillId % 10;
        int baseId = tips.skillId - reached;
        var skills = HeroSkill.AllOf(CH<CR8Hero>.I(tips.heroCfgId)!);
        var skill = skills.First(each => each.BaseId == baseId && each.IsActive == tips.isActiveSkill);
        var higher = Enumerable.Range(2, MaxLevel - 1).Where(level => skill.Look(level) != null);

        nameText.Value = skill.Look(1)?.Name ?? "";
        skillTypeText.Value =
            LocalizationMgr.Get("Hero_Skill_Tips1") + LocalizationMgr.Get(skill.IsActive ? "Hero_Skill_Tips2" : "Hero_Skill_Tips3");
        skillLv1DescText.Value = skill.Describe(1) + (reached < 1 ? UnlockNote(skill, 1) : "");
        skillDescText.Value = string.Join('\n', higher.Select(level => Line(skill, level, level <= reached)));
        skillDescText.SceneObject.Active = skillDescText.Value != "";
    }
}
