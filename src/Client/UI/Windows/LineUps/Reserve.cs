namespace UI;

/// <summary>The soldiers who belong to no line-up.</summary>
static class Reserve
{
    /// <summary>Leads to the barracks.</summary>
    public static void GetMore()
    {
        if (MenuOepnUtils.CheckFuncOpenState("City_Castle", isShowFalseTips: true))
            PopupManager.I.ShowLayer<UIEvo>();
    }
}
