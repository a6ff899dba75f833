namespace UI;

public sealed class UITeamInfoPop : UIWidget
{
    public Text TextTroopName, TextFight, TextTroop, TextLoad;
    public SceneObject BtnClose, BtnTip, GoTip;
}

/// <summary>Breakdown of a line-up's power and its bonuses.</summary>
[Popup("Formation/UITeamInfo", Level = UIWidgetType.WT_Dialog)]
public sealed class UITeamInfo : BasePopup
{
    const string Soldiers = "Root/Content/Top/Power_new/Tips/SoldierList/";
    const string Tree = "Root/Content/rect/Power";

    public sealed class CreateData : PopupData
    {
        public int TroopIndex;
    }

    /// <summary>A row of the tree with its children.</summary>
    /// <param name="Name">A text key or a localized text.</param>
    /// <param name="NeedsSoldiers">Whether the row counts as 0 because no hero can lead soldiers. An icon then explains the power.</param>
    sealed record TreeInfo(string Name, string Value, bool NeedsSoldiers = false, params IReadOnlyList<TreeInfo> SubList);

    [PopupField("")] UITeamInfoPop widget;
    [PopupField(Tree)] SceneObject treeRoot;
    [PopupField("Root/Tips")] SceneObject objTips;
    [PopupField("Root/Tips/BackGround/Text")] Text labTips;
    [PopupField("Root/TipsBG")] SceneObject objTipsBg;

    readonly List<Text> soldierCounts = [];

    /// <summary>The rows of the tree, by depth.</summary>
    readonly List<TreeRows> rowsByDepth = [];

    /// <summary>Bonuses from the line-up's heroes, by property.</summary>
    IReadOnlyDictionary<int, double> heroBonuses = new Dictionary<int, double>();

    int troopIndex;

    public override bool PopBackEnabled => true;

    Lineup? Lineup => LineUpGameData.I.GetLineUpDataByIndex(troopIndex);

    protected override void OnStart()
    {
        widget.BtnClose.OnClick(() => Close());
        widget.BtnTip.OnClick(ShowExplanation);
        objTipsBg.OnClick(HideTips);
        for (int kind = 1; kind <= 4; kind++)
            soldierCounts.Add(sceneObject.Get<Text>($"{Soldiers}Soldier{kind}/labNum"));
        foreach (string depth in (string[])["Title", "Sub1", "Sub2"])
            rowsByDepth.Add(new(treeRoot.Child(depth)));
    }

    protected override void OnDataReady()
    {
        if (Data is not CreateData data) return;

        troopIndex = data.TroopIndex;
        heroBonuses = new Dictionary<int, double>();
        MessageMgr.Send(new GetTroopHerosPropsReq { lineupIndex = troopIndex });
    }

    protected override void OnOpenStart()
    {
        HideTips();
        ShowLineUp();
    }

    [PopupEvent(TEventType.RefreshLineData)]
    void ShowLineUp()
    {
        UpdateTitle();
        UpdateTree();
    }

    [PopupEvent(TEventType.GetTroopHerosPropsAck)]
    void OnGetTroopHerosPropsAck(GetTroopHerosPropsAck answer)
    {
        if (answer.lineupIndex != troopIndex || answer.errCode != ErrCodeSuccess) return;

        heroBonuses = answer.herosProps;
        ShowLineUp();
    }

    static string Number(double value) => PublicFunc.FormatNumberThousands((long)value);

    void ShowExplanation()
    {
        objTipsBg.Active = true;
        widget.GoTip.Active = true;
    }

    void HideTips()
    {
        objTips.Active = false;
        objTipsBg.Active = false;
        widget.GoTip.Active = false;
    }

    void UpdateTitle()
    {
        var soldiers = Lineup?.soldiers ?? [];
        long count = soldiers.Values.Sum();
        var worth = FormulaCalculate.WorthOf(Lineup);

        widget.TextTroopName.Value = $"{troopIndex + 1}";
        widget.TextFight.Value = Number(worth.PowerWith(soldiers));
        widget.TextTroop.Value = $"{Number(count)}/{Number(worth.Room.Values.Sum())}";
        widget.TextLoad.Value = Number(count * PlayerBuffHelper.GetSingleSoldierLoad(troopIndex));
        foreach (var (place, label) in soldierCounts.Index())
            label.Value = $"{soldiers.GetValueOrDefault(place + 1)}";
    }

    void UpdateTree()
    {
        foreach (var rows in rowsByDepth) rows.Clear();
        foreach (var node in CalcTeamInfo()) CreateTreeView(node, depth: 0, parent: null);
    }

    IEnumerable<TreeInfo> CalcTeamInfo()
    {
        if (Lineup is { } lineup)
        {
            var dragon = new TreeInfo("Power_Details_06", $"{FormulaCalculate.WorthOf(lineup).Dragon}");
            yield return new("Power_Details_10", "", SubList: [HeroRows(lineup), SoldierRows(lineup), dragon]);
        }

        var military = new TreeInfo("Troop_buff_title_military", "", SubList: Bonuses(BuffIDInfo.Military));
        var economy = new TreeInfo("Troop_buff_title_economy", "", SubList: Bonuses(BuffIDInfo.Economy));
        yield return new("Troop_buff_title", "", SubList: [military, economy]);
    }

    static TreeInfo HeroRows(Lineup lineup)
    {
        var heroes = FormulaCalculate.HeroesOf(lineup);
        bool canLead = heroes.Sum(hero => hero.SoldierLimit) != 0;
        return new(
            "Power_Details_11", FormatPower(heroes.Sum(hero => hero.Power)), NeedsSoldiers: !canLead,
            [.. heroes.Select(hero => new TreeInfo(hero.HeroCfg?.Name ?? "", FormatPower(hero.Power)))]);

        string FormatPower(long power) => Number(canLead ? power : 0);
    }

    static TreeInfo SoldierRows(Lineup lineup)
    {
        List<TreeInfo> kinds = [];
        double sum = 0;
        foreach (var (kind, count) in lineup.soldiers.Where(entry => entry.Value > 0))
        {
            var evolution = LEvolution.I.GetEvolutionData(kind);
            double power = count * FormulaCalculate.GetSingleSoldierPower(evolution, lineup);
            sum += power;
            kinds.Add(new(evolution.ConfigData?.FormationSoldierName ?? "", Number(power)));
        }

        return new("Power_Details_12", Number(sum), SubList: kinds);
    }

    List<TreeInfo> Bonuses(IEnumerable<BuffIDInfo> rows)
    {
        List<TreeInfo> shown = [];
        foreach (var row in rows)
        {
            double value = row.GetTotalBonus(heroBonuses);
            if (value != 0) shown.Add(new(row.Name, (row.IsAdd ? "+" : "-") + $"{value / 10000:P2}"));
        }

        return shown;
    }

    void CreateTreeView(TreeInfo info, int depth, TreeViewItem? parent)
    {
        if (depth >= rowsByDepth.Count) return;

        var row = rowsByDepth[depth].Next();
        parent.Alive?.AddItem(row.SceneObject);
        row.SceneObject.Get<Text>("Title").Value = LocalizationMgr.Get(info.Name);
        var number = row.SceneObject.Get<Text>("Title/Num");
        number.Value = info.Value;

        var tips = row.SceneObject.FindChild("Tips");
        if (tips != null)
        {
            ShortageColor.Show(number, info.NeedsSoldiers);
            tips.Active = info.NeedsSoldiers;
            tips.OnClick(() => OnClickTips(tips));
        }

        foreach (var child in info.SubList) CreateTreeView(child, depth + 1, row);
    }

    void OnClickTips(SceneObject icon)
    {
        if (Lineup is not { } lineup) return;

        labTips.Value = FormationItem.TipsFor(lineup, lineup.soldiers);
        objTipsBg.Active = true;
        objTips.Active = true;
        objTips.Transform.Position = icon.Transform.Position;
    }

    /// <summary>The rows at one depth. They are reused when the tree is redrawn.</summary>
    sealed class TreeRows
    {
        readonly SceneObject prototype;
        readonly List<TreeViewItem> all = [];
        int used;

        public TreeRows(SceneObject prototype)
        {
            this.prototype = prototype;
            prototype.Active = false;
        }

        public void Clear()
        {
            foreach (var row in all)
            {
                row.Clear();
                row.SceneObject.Active = false;
            }

            used = 0;
        }

        public TreeViewItem Next()
        {
            if (used == all.Count) all.Add(prototype.Clone(prototype.Parent!).Get<TreeViewItem>());

            var row = all[used++];
            row.SceneObject.Active = true;
            row.SceneObject.SiblingIndex = int.MaxValue;
            return row;
        }
    }
}
