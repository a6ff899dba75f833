namespace UI;

/// <summary>The line-ups that stand in a building on the map, with a way to send another one, and to bring one's own home.</summary>
public abstract class GarrisonWindow<TTroop>() : ListPopup<TTroop>("Root/RankList", "Root/Nobody")
{
    [PopupField("Root/Title/TitleText")] protected Text title;
    [PopupField("Root/Add/BG")] protected SceneObject sendButton;
    [PopupField("Root/Top/Icon")] protected Image picture;

    public override bool PopBackEnabled => true;

    /// <summary>What a line-up is sent there for; null for a building that is gone.</summary>
    protected abstract MarchArgs? Order { get; }

    /// <summary>Whether there is no room for another line-up.</summary>
    protected abstract bool IsFull { get; }

    protected override void OnLoad() => sendButton.OnClick(Send, unless: () => IsFull ? "ERRCODE_overmaxreinforcenum" : null);

    /// <summary>
    /// Shows whose line-up it is. One that the map doesn't show keeps its place without a name. A tap on the face of the player's own tells
    /// who is in it, and on any other whose it is.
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
        LackColor.Show(name, IsFoe(troop));
        row.Get<Text>("Power/Text").Value = UIStringUtils.ExchangeValue(troop?.PlayerTroop?.combatPower ?? 0);

        ShowFace(row, troop).OnClick(() =>
        {
            if (isOwn)
                UIMapTroopInfoPanel.Show(troopId);
            else if (troop?.owner is { ID: > 0 } owner)
                UIOtherPlayerData.Open(owner.ID, overPanels: true);
        });
        return troop;
    }

    /// <summary>Whether the line-up belongs to somebody who has driven out those who stood there before.</summary>
    protected static bool IsFoe(EntityInfo? troop) => troop is { IsPlayerSelfOwned: false, IsAlly: false };

    /// <summary>Shows who is in the line-up, by the face of its owner unless a window has another.</summary>
    protected virtual SceneObject ShowFace(SceneObject row, EntityInfo? troop)
    {
        var head = row.Child("Head_q5");
        if (troop?.owner?.icon is { } icon) new PlayerIconWidget(head).InitData(icon);
        return head;
    }

    protected static void AskToRecall(long troopId, Action? confirmed = null) => Confirm("Union_Building_TroopBack", () =>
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

        // Others may have driven the alliance out while the window was open.
        if (order != null) ShieldWarning.If(order.act == MarchActAttack, () => MarchOrders.Give(order));
    }
}
