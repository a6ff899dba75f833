namespace Logic;

/// <summary>A skin that an offer has lent to the field, and the player's own, which is restored afterwards.</summary>
sealed class BorrowedSkin
{
    /// <summary>Null while nothing is lent.</summary>
    (int Borrowed, int Own)? looks;

    static int SelectedId => FieldSkins.Selected?.id ?? 0;

    public void Apply(int skinId)
    {
        looks = (skinId, SelectedId);
        FieldSkins.RunBehindClouds(() =>
        {
            if (looks is var (lent, _)) ShopSkinMgr.I.SetInternerSkin(lent);
        });
    }

    /// <summary>Restores the field's own skin, unless the player has selected a different one in the meantime.</summary>
    public void Return()
    {
        if (looks is var (lent, own) && SelectedId == lent) ShopSkinMgr.I.SetInternerSkin(own);
        looks = null;
    }

    public void ReturnBehindClouds() => FieldSkins.RunBehindClouds(Return);
}
