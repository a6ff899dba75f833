using Amount = Cfg.ConstConfig.CValTypId_isi;

namespace UI;

/// <summary>Button that founds the alliance described in the form, for diamonds.</summary>
sealed class AllianceFounding(SceneObject root) : WindowPart<UIAllianceSettings>(root)
{
    [PopupField("")] BtnCostWidget button;

    static Amount Price => LAllianceMgr.I.CreateUnionCoinNum()!;

    protected override void OnShown() => ShowPrice();

    [PopupEvent(TEventType.RefreshAssetAck)]
    void ShowPrice()
    {
        button.SetData(new VMData(Price.Id, Price.Val));

        // The form is checked before the price, so the button keeps its action even if the player can't pay.
        button.SetBtnClickCallBack(Create, unless: Reason.WhilePending<CreateUnionAck>);
    }

    void Create()
    {
        var form = Window.Lines.Form;
        if (form.Tag == "" || form.Name == "")
        {
            FloatTips.FloatKey(form.Tag == "" ? "UNION_input_union_abbreviation" : "UNION_input_union_name");
            return;
        }

        if (!Window.Lines.CheckAllLegal()) return;

        if (PlayerAssetsMgr.I.GetVMCount(Price.Id) < Price.Val)
        {
            ItemStoreMgr.I.OpenGetAssetPop(GameCurrencyEnum.CURRENCY_DIAMOND, Price.Val);
            return;
        }

        if (!OwnName.EnsureChosen(Create)) return;

        string question = LocalizationMgr.Format("UNION_whether_create_union", ColorText.OfPrice(Price.Val));
        UIHelper.CostGoldToDo(CreateAlliance, Price.Val, LocalizationMgr.Get("UNION_title_create_union"), question);

        void CreateAlliance() => LAllianceCreate.I.CreateUnionReq(
            form.Tag, form.Name, form.Manifesto, form.Flag, form.NeedApply, form.Lang, form.LimitLevel);
    }
}
