namespace Logic;

/// <summary>What the button of an offer shows.</summary>
public enum ShopBtnTypeEnum { None, Free, Time, Money, Desc, MoneyDesc, RealMoney }
