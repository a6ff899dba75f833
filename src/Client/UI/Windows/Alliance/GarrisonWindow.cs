namespace UI;

/// <summary>Lists the line-ups stationed in a building on the map. The player can send another one or recall their own.</summary>
public abstract class GarrisonWindow<TTroop>() : ListPopup<TTroop>("Root/RankList", "Root/Nobody")
{
    [PopupField("Root/Title/TitleText")] protected Text title;
    [PopupField("Root/Add/BG")] protected SceneObject sendButton;
    [PopupField("Root/Top/Icon")] protected Image picture;

    public override bool PopBackEnabled => true;

    /// <summary>The order for a line-up sent to this building; null if the building is gone.</summary>
    protected abstract MarchArgs? Order { get; }

    /// <summary>Whether there is no room for another line-up.</summary>
    protected abstract bool IsFull { get; }

    protected override void OnLoad() => sendButton.OnClick(Send, unless: () => IsFull ? "ERRCODE_overmaxreinforcenum" : null);

    /// <summary>
    /// Shows a line-up and its owner. A line-up that isn't on the map keeps its row, but without a name. Clicking the portrait shows the
    /// heroes of the player's own line-up, or the profile of another owner.
    /// </summary>
    protected EntityInfo? ShowTroop(SceneObject row, long troopId)
    {
        var troop = LMapEntityManager.I.GetEntityInfo(troopId);
        bool isOwn = troop?.IsPlayerSelfOwned == true;
        row.Child("BG").Active = !isOwn;
        row.Child("BG1").Active = isOwn;
        row.Child("CloseBtn").Active = isOwn;

        var name = row.Get<Text>("Name");
        string? alliance = IsFoe(troop) ? troop?.owner?.unionNickName : "";
        name.Value = UIHelper.PlainName(UIHelper.Tagged(alliance, troop?.GetOwnerName()));
        ShortageColor.Show(name, IsFoe(troop));
        row.Get<Text>("Power/Text").Value = UIStringUtils.ExchangeValue(troop?.PlayerTroop?.combatPower ?? 0);

        ShowPortrait(row, troop).OnClick(() =>
        {
            if (isOwn)
                UIMapTroopInfoPanel.Show(troopId);
            else if (troop?.owner is { ID: > 0 } owner)
                UIOtherPlayerData.Open(owner.ID, overPanels: true);
        });
        return troop;
    }

    /// <summary>Whether the line-up belongs to an enemy, who may have driven out the previous garrison.</summary>
    protected static bool IsFoe(EntityInfo? troop) => troop is { IsPlayerSelfOwned: false, IsAlly: false };

    /// <summary>Shows the line-up's portrait. By default, this is the owner's.</summary>
    protected virtual SceneObject ShowPortrait(SceneObject row, EntityInfo? troop)
    {
        var head = row.Child("Head_q5");
        if (troop?.owner?.icon is { } icon) new PlayerIconWidget(head).InitData(icon);
        return head;
    }

    protected static void ConfirmRecall(long troopId, Action? confirmed = null) => Confirm("Union_Building_TroopBack", () =>
    {
        confirmed?.Invoke();
        LMapEntityPlayerTroop.RequestRecallMarch(troopId);
    });

    protected static void Confirm(string question, Action confirmed) =>
        UIMsgBox.Warn(LocalizationMgr.Get("Union_Building_TroopBack_Title"), LocalizationMgr.Get(question), confirmed);

    void Send()
    {
        var order = Order;
        Hide();
        PopupManager.I.ClearAllPanel();

        // If the alliance was driven out while the window was open, the order may have become an attack.
        if (order != null) ShieldWarning.If(order.act == MarchActAttack, () => MarchOrders.Give(order));
    }
}
