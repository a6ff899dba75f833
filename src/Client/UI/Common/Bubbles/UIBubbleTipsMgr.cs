namespace UI;

/// <summary>Opens the bubbles that explain what the player has touched. There is one at a time.</summary>
public sealed class UIBubbleTipsMgr : Ins<UIBubbleTipsMgr>
{
    public void ShowTip(UIBubbleTipsArgs args) => WndMgr.Show<UIBubbleTip>(new UIBubbleTip.TipData(args));

    /// <summary>Shows the usual tip, over a cell.</summary>
    public void ShowTip(string title, string desc, int quality, Transform cell, IReadOnlyList<TypIDVal>? items = null) => ShowTip(new(cell)
    {
        title = title,
        desc = desc,
        Quality = quality,
        itemsServerData = items,
    });

    /// <summary>Shows a few words on one line, over what they explain.</summary>
    public void ShowLine(string? words, Transform thing) => ShowTip(new(thing)
    {
        desc = words ?? "",
        isOpenTFHorizontalFit = true,
    });

    /// <summary>Makes a click on the thing say in a few words what it is.</summary>
    public static void Explain(SceneObject thing, string textKey) =>
        thing.OnClick(() => I.ShowLine(LocalizationMgr.Get(textKey), thing.Transform));

    public void HideTips()
    {
        if (WndMgr.IsUIShow<UIBubbleTip>()) WndMgr.Hide<UIBubbleTip>();
    }

    public void ShowActTips(
        string title, string titleDesc, bool showContent, string contentTitle, string contentDesc, string bottomDesc, bool showRewards,
        Vector3 pos, string rewardsTitle = "", List<TypIDVal>? rewards = null, bool showBtn = false, Action? btnCallBack = null) =>
        ShowOnce<UIActCalendarTips>(new UIActCalendarTipsData(
            title, titleDesc, showContent, contentTitle, contentDesc, bottomDesc, showRewards, pos, rewardsTitle, rewards, showBtn,
            btnCallBack));

    public void ShowFightFailedGetGoldTips(Vector3 pos) => ShowOnce<UIFightFailedGetGoldTip>(new UIFightFailedGetGoldTipData { pos = pos });

    public void ShowHeroEquipSoldierAddAttrTips(int partId, Vector3 pos) =>
        ShowOnce<UIHeroEquipSpecialAttrTip>(new UIHeroEquipSpecialAttrTipData { partId = partId, pos = pos });

    public void ShowHeroSkillTips(
        bool isActiveSkill, int skillId, int heroCfgId, Vector3 pos, Vector3 posOffset = default, ArrowDir arrowDir = ArrowDir.Down) =>
        WndMgr.Show<UIHeroSkillTips>(new UIHeroSkillTipsData
        {
            isActiveSkill = isActiveSkill, skillId = skillId, heroCfgId = heroCfgId, Pos = pos, PosOffset = posOffset, ArrowDir = arrowDir,
        });

    static void ShowOnce<T>(object data) where T : BasePopup
    {
        if (!PopupManager.I.IsOnTop<T>()) PopupManager.I.ShowDialog<T>(data);
    }

    /// <summary>What a bubble shows; whatever is empty is hidden.</summary>
    public sealed class UIBubbleTipsArgs
    {
        public string title = "", desc = "";

        /// <summary>Where the Go button leads, as <see cref="UIHelper.BtnJumpHandler(string)"/> names it.</summary>
        public string jumpType = "";

        /// <summary>Items as tables list them.</summary>
        public IReadOnlyList<CValTypId_isi>? itemsData;

        /// <summary>Items as the server lists them. Those of a table go before.</summary>
        public IReadOnlyList<TypIDVal>? itemsServerData;

        public IReadOnlyList<BuffShowArgs>? buffsData;

        /// <summary>Left and right count as down, unless they are kept.</summary>
        public ArrowDir arrowDir;
        public bool KeepLeftRight;

        /// <summary>The point of the world that the arrow marks.</summary>
        public Vector3 pos;

        /// <summary>How far from there the arrow stands, in units of the window.</summary>
        public Vector3 PosOffset;

        /// <summary>What the bubble explains, and so must not cover.</summary>
        public Transform? refTransform;

        /// <summary>Colours the title.</summary>
        public int Quality;

        /// <summary>Makes the bubble as wide as the text, on one line, if the screen has room for that.</summary>
        public bool isOpenTFHorizontalFit;

        public UIBubbleTipsArgs() { }

        /// <summary>Places the bubble over what it explains, with the arrow at the upper rim.</summary>
        public UIBubbleTipsArgs(Transform thing)
        {
            refTransform = thing;
            pos = UIHelper.CenterOf(thing);
            PosOffset = new(0, thing.Alive is RectTransform rect ? rect.Size.Y / 2 : 0, 0);
            arrowDir = ArrowDir.Down;
        }
    }

    public sealed record BuffShowArgs(string typ, int id, int arg1)
    {
        public string Name => typ switch
        {
            "buff" => BuffMgr.GetBuffNameByID(id) ?? "",
            "power" => BuffMgr.GetPowerNameByID(id) ?? "",
            _ => "",
        };

        public string Num => typ switch
        {
            "buff" => BuffMgr.GetBuffNumText(id, arg1),
            "power" => $"{arg1}",
            _ => "",
        };
    }
}
