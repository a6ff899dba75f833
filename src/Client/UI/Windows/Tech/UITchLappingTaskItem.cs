namespace UI;

/// <summary>A task of a refinement, with a button that leads to it.</summary>
public sealed class UITchLappingTaskItem : UIGridItem
{
    /// <summary>The only currencies that can be shown; any other counts as paid. In the same order as in the map's search.</summary>
    static readonly int[] currencies = [ConfigID.VM_Gold, ConfigID.VM_Corn, ConfigID.VM_Wood, ConfigID.VM_Crystal];

    public SceneObject Mask, BtnGoto;
    public SceneObject Icon_Active, Icon_Complete;
    public SceneObject Game_Res_2002, Game_Res_2002_1, Game_Res_2002_2;
    public Text TaskName, Des, btn_des;

    CR8TechLappingTask row = null!;
    R8Quest? quest;

    public override void InitData(object? data)
    {
        var entry = (TechLappingItmeData)data!;
        row = CH<CR8TechLappingTask>.I(entry.TaskId)!;
        quest = TechLappingData.I.GetTaskById(entry.TechId)?.Find(task => task.cfgID == entry.TaskId);
        bool isFinished = quest?.state == QuestStateFinish;
        Mask.Active = quest == null;
        Icon_Complete.Active = isFinished;
        Icon_Active.Active = isFinished;
        BtnGoto.Active = quest?.state == QuestStateGoOn;
        ShowTask();
        ShowAction();
    }

    void ShowTask()
    {
        TaskName.Value = LocalizationMgr.Get(row.Name);
        Des.Value = TechLappingData.I.GetTechLappingTaskDesByid(row.Id);

        // Tasks that require resources show those instead of a description.
        bool isCounted = quest != null && row.QuestType != TableSet.HandIn;
        Des.SceneObject.Active = isCounted || row.QuestType == TableSet.InviteHeroes;
        Game_Res_2002.Active = row.QuestType == TableSet.HandIn && quest?.state == QuestStateGoOn;
        if (row.QuestType == TableSet.HandIn)
            UIHelper.FillSlots([Game_Res_2002_1, Game_Res_2002_2], TableSet.GoodsOf(row), ShowRequiredItem);
        else if (row.QuestType != TableSet.InviteHeroes)
            Des.Value += UIHelper.Aside(CountText(quest?.status ?? 0, row.Count));
    }

    /// <summary>Sets the button's caption and action.</summary>
    void ShowAction()
    {
        (string Caption, Action Go) target = row.QuestType switch
        {
            TableSet.InviteHeroes => ("UNION_invite_cap", Invite),
            TableSet.HandIn when HasRequiredItems() => ("Tech_Lapping_8", HandIn),
            TableSet.HandIn => ("Tech_Lapping_9", Gather),
            _ => ("Quest_Go_Btn", GoToTask),
        };
        btn_des.Value = LocalizationMgr.Get(target.Caption);
        BtnGoto.OnClick(target.Go);
    }

    static string CountText(long count, long needed) =>
        $"{Refinement.Colored(PublicFunc.FormatNumber(count), count >= needed)}/{PublicFunc.FormatNumber(needed)}";

    static void ShowRequiredItem(SceneObject slot, CValTypId_isi good)
    {
        var amount = slot.Get<Text>("num");
        if (!CanShow(good))
        {
            amount.Value = $"{Refinement.Colored("0")}/{PublicFunc.FormatNumber(good.Val)}";
            return;
        }

        UIHelper.SetImage(slot.Get<Image>("icon"), RewardLook.Of(good.Typ, good.Id).Icon!, "NewItem", asyncMode: false);
        amount.Value = CountText(OwnedOf(good), good.Val);
    }

    static bool CanShow(CValTypId_isi good) => good.Typ != AssetType.Vm || currencies.Contains(good.Id);

    static long OwnedOf(CValTypId_isi good) =>
        good.Typ == AssetType.Vm ? PlayerAssetsMgr.I.GetVMCount(good.Id) : PlayerAssetsMgr.I.GetItemCountByID(good.Id);

    static bool IsShort(CValTypId_isi good) => CanShow(good) && OwnedOf(good) < good.Val;

    bool HasRequiredItems()
    {
        var goods = TableSet.GoodsOf(row);
        return goods is not [] && !goods.Exists(IsShort);
    }

    void Invite() => PopupManager.I.ShowDialog<UITchLappingInviteHero>(
        new UITchLappingInviteHero.CreateData { TaskID = row.Id, TaskServerID = quest!.id });

    void HandIn() => MessageMgr.SendOnce(new QuestTurnInReq { TechTp = row.IndexId, id = quest!.id });

    /// <summary>Opens the map's search window, with the first currency that is missing already selected.</summary>
    void Gather()
    {
        var missing = TableSet.GoodsOf(row).FindAll(IsShort);
        int searched = Array.FindIndex(currencies, id => missing.Exists(good => good.Typ == AssetType.Vm && good.Id == id));
        CloseWindows();
        TaskUtils.JumpToWorld(TaskUtils.MapSearch.Resources, searched);
    }

    void GoToTask()
    {
        CloseWindows();
        TaskUtils.GoTo(row.QuestType, row.Params);
    }

    static void CloseWindows()
    {
        PopupManager.I.ClosePopup<UITchLappingTask>();
        PopupManager.I.ClearAllDeepUI();
    }
}

public sealed class TechLappingItmeData
{
    public int TechId, TaskId;
}
