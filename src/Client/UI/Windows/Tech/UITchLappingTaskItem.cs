using Dizi;

namespace UI;

/// <summary>One of the tasks of a refinement, and the way to do it.</summary>
public sealed class UITchLappingTaskItem : UIGridItem
{
    /// <summary>Only these can be shown; any other counts as paid. The search on the map has them in this order.</summary>
    static readonly int[] currencies = [ConfigID.VM_Gold, ConfigID.VM_Corn, ConfigID.VM_Wood, ConfigID.VM_Crystal];

    public SceneObject Mask, BtnGoto;
    public SceneObject Icon_Active, Icon_Complete;
    public SceneObject Game_Res_2002, Game_Res_2002_1, Game_Res_2002_2;
    public Text TaskName, Des, btn_des;

    CR8TechLappingTask row = null!;
    R8Quest? quest;

    /// <summary>The player has all that he has to hand in.</summary>
    bool res2002Full;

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
        BtnGoto.OnClick(Go);
        ShowTask();
    }

    void ShowTask()
    {
        TaskName.Value = LocalizationMgr.Get(row.Name);
        Des.Value = TechLappingData.I.GetTechLappingTaskDesByid(row.Id);

        // The goods to hand in stand in place of the description.
        bool isCounted = quest != null && row.QuestType != TableSet.HandIn;
        Des.SceneObject.Active = isCounted || row.QuestType == TableSet.InviteHeroes;
        Game_Res_2002.Active = row.QuestType == TableSet.HandIn && quest?.state == QuestStateGoOn;
        res2002Full = false;
        switch (row.QuestType)
        {
            case TableSet.InviteHeroes:
                btn_des.Value = LocalizationMgr.Get("UNION_invite_cap");
                break;
            case TableSet.HandIn:
                ShowGoods();
                btn_des.Value = LocalizationMgr.Get(res2002Full ? "Tech_Lapping_8" : "Tech_Lapping_9");
                break;
            default:
                Des.Value += UIHelper.Aside(CountText(quest?.status ?? 0, row.Count));
                btn_des.Value = LocalizationMgr.Get("Quest_Go_Btn");
                break;
        }
    }

    static string CountText(long count, long needed) =>
        $"{Refinement.Colored(PublicFunc.FormatNumber(count), count >= needed)}/{PublicFunc.FormatNumber(needed)}";

    /// <summary>True if the player has enough of it.</summary>
    static bool ShowGood(SceneObject slot, CValTypId_isi good)
    {
        var amount = slot.Get<Text>("num");
        bool isCurrency = good.Typ == AssetType.Vm;
        if (isCurrency && !currencies.Contains(good.Id))
        {
            amount.Value = $"{Refinement.Colored("0")}/{PublicFunc.FormatNumber(good.Val)}";
            return true;
        }

        long owned = isCurrency ? PlayerAssetsMgr.I.GetVMCount(good.Id) : PlayerAssetsMgr.I.GetItemCountByID(good.Id);
        UIHelper.SetImage(slot.Get<Image>("icon"), RewardLook.Of(good.Typ, good.Id).Icon!, "NewItem", asyncMode: false);
        amount.Value = CountText(owned, good.Val);
        return owned >= good.Val;
    }

    void ShowGoods()
    {
        var goods = TableSet.GoodsOf(row);
        res2002Full = goods is not [];
        UIHelper.FillSlots([Game_Res_2002_1, Game_Res_2002_2], goods, (slot, good) => res2002Full &= ShowGood(slot, good));
    }

    bool IsShort(int currency) => TableSet.GoodsOf(row).Exists(good =>
        good.Typ == AssetType.Vm && good.Id == currency && PlayerAssetsMgr.I.GetVMCount(currency) < good.Val);

    void Go()
    {
        if (row.QuestType == TableSet.InviteHeroes)
        {
            PopupManager.I.ShowDialog<UITchLappingInviteHero>(
                new UITchLappingInviteHero.CreateData { TaskID = row.Id, TaskServerID = quest!.id });
        }
        else if (res2002Full)
        {
            MessageMgr.SendOnce(new QuestTurnInReq { TechTp = row.IndexId, id = quest!.id });
        }
        else
        {
            PopupManager.I.ClosePopup<UITchLappingTask>();
            PopupManager.I.ClearAllDeepUI();
            if (row.QuestType == TableSet.HandIn)
                TaskUtils.JumpToWorld(TaskUtils.MapSearch.Resources, Array.FindIndex(currencies, IsShort));
            else
                TaskUtils.GoTo(row.QuestType, row.Params);
        }
    }
}
