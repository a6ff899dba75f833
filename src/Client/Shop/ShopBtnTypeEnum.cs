namespace Logic;

public enum ShopBtnTypeEnum { None, Free, Time, Money, Desc, MoneyDesc, RealMoney }
