namespace UI;

public sealed class BattleLossDetailData : PopupData
{
    public required BattleLossDetail Data;

    /// <inheritdoc cref="BattleReport.IsAttacker"/>
    public required bool IsAtk;
}

/// <summary>Losses of each troop on both sides, by kind of soldier. Each side can be collapsed.</summary>
[Beside(typeof(UIMailBattleReport), typeof(UIMailDetail))]
[Popup("Mail/UIMailReport_Loss")]
public sealed class UIMailReport_Loss : HistoricPopup
{
    const string Content = "Root/Content/Scroll View/Viewport/Content/";

    [PopupField(Content + "itemMe")] LossSide mySide;
    [PopupField(Content + "itemEnemy")] LossSide otherSide;
    [PopupField("Root/SoldierTip")] LossInfo_SoldierTip soldierTip;

    public override bool PopBackEnabled => true;

    public void ShowTipsMenu(SceneObject pos, long live, long hurt, long dead) => soldierTip.Show(pos, live, hurt, dead);

    protected override void OnShown()
    {
        var shown = (BattleLossDetailData)InitData!;
        mySide.SetData(shown.IsAtk ? shown.Data.atkPlayersLose : shown.Data.defPlayersLose, this);
        otherSide.SetData(shown.IsAtk ? shown.Data.defPlayersLose : shown.Data.atkPlayersLose, this);
        UpdateEnable = true;
    }

    /// <summary>Hides the tooltip at the next press anywhere.</summary>
    protected override void OnUpdate(float deltaTime)
    {
        if (soldierTip.SceneObject.Active && Input.PointerDown) soldierTip.Hide();
    }

    protected override void OnHidden() => soldierTip.Hide();

    protected internal override void OnBack()
    {
        if (soldierTip.SceneObject.Active)
            soldierTip.Hide();
        else
            base.OnBack();
    }

    sealed class LossSide(SceneObject root) : UIWidgetBase(root)
    {
        [PopupField("TotalInfoRoot")] SceneObject players;

        SceneObject arrow = null!;

        public void SetData(IReadOnlyList<PlayerLoseDetail> losses, UIMailReport_Loss page)
        {
            Fold(false);
            UIHelper.FillList(players, losses, (block, loss) => block.Get<LossInfo_Player>().SetData(loss, page));
        }

        protected override void OnInit()
        {
            var button = rootObj.Child("BG").Children.First().Child("UnfoldBtn");
            arrow = button.Child("Arrow");
            button.Child("Btn").OnClick(() => Fold(players.Active));
        }

        void Fold(bool isFolded)
        {
            players.Active = !isFolded;
            arrow.Transform.LocalRotation = isFolded ? Quaternion.CreateFromAxisAngle(Vector3.UnitZ, -MathF.PI / 2) : Quaternion.Identity;
        }
    }
}
