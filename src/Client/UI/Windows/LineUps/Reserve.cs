namespace UI;

/// <summary>Soldiers who aren't in any line-up.</summary>
static class Reserve
{
    /// <summary>Opens the barracks.</summary>
    public static void GetMore()
    {
        if (MenuOepnUtils.CheckFuncOpenState("City_Castle", isShowFalseTips: true))
            PopupManager.I.ShowLayer<UIEvo>();
    }
}
