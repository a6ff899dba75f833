namespace UI;

/// <summary>Opens the bubbles that explain what the player has touched.</summary>
public sealed class UIBubbleTipsMgr : Ins<UIBubbleTipsMgr>
{
    public void ShowTip(UIBubbleTipsArgs args) => WndMgr.Show<UIBubbleTip>(new UIBubbleTip.TipData(args));

    /// <summary>Shows a standard tip for a cell.</summary>
    public void ShowTip(string title, string desc, int quality, Transform cell, IReadOnlyList<TypIDVal>? items = null) => ShowTip(new(cell)
    {
        title = title,
        desc = desc,
        Quality = quality,
        itemsServerData = items,
    });

    /// <summary>Shows a few words on one line, pointing at what they explain.</summary>
    public void ShowLine(string? text, Transform target) => ShowTip(new(target)
    {
        desc = text ?? "",
        isOpenTFHorizontalFit = true,
    });

    /// <summary>Makes a click on an object show a short explanation.</summary>
    public static void ExplainOnClick(SceneObject target, string textKey) =>
        target.OnClick(() => I.ShowLine(LocalizationMgr.Get(textKey), target.Transform));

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

    /// <summary>Content of a bubble. Anything empty is hidden.</summary>
    public sealed class UIBubbleTipsArgs
    {
        public string title = "", desc = "";

        /// <summary>Target of the Go button, as defined by <see cref="UIHelper.BtnJumpHandler(string)"/>. The game never sets it.</summary>
        public string jumpType = "";

        /// <summary>Items in the format of the tables.</summary>
        public IReadOnlyList<CValTypId_isi>? itemsData;

        /// <summary>Items in the format of the server. Ignored if there are items from a table.</summary>
        public IReadOnlyList<TypIDVal>? itemsServerData;

        /// <summary>The game never sets this.</summary>
        public IReadOnlyList<BuffShowArgs>? buffsData;

        /// <summary>Left and right are treated as down, unless <see cref="KeepLeftRight"/> is set.</summary>
        public ArrowDir arrowDir;
        public bool KeepLeftRight;

        /// <summary>The point in the world that the arrow points at.</summary>
        public Vector3 pos;

        /// <summary>Offset of the arrow from that point, in the window's units.</summary>
        public Vector3 PosOffset;

        /// <summary>The object that the bubble explains, and therefore must not cover.</summary>
        public Transform? refTransform;

        /// <summary>Colours the title.</summary>
        public int Quality;

        /// <summary>Whether to show the text on one line and make the bubble as wide as the text, unless it would be too wide.</summary>
        public bool isOpenTFHorizontalFit;

        public UIBubbleTipsArgs() { }

        /// <summary>Points the bubble's arrow at the upper edge of the object that it explains.</summary>
        public UIBubbleTipsArgs(Transform target)
        {
            refTransform = target;
            pos = UIHelper.CenterOf(target);
            PosOffset = new(0, target.Alive is RectTransform rect ? rect.Size.Y / 2 : 0, 0);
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
