namespace Logic;

/// <summary>What stands on the button of an offer.</summary>
public enum ShopBtnTypeEnum { None, Free, Time, Money, Desc, MoneyDesc, RealMoney }
