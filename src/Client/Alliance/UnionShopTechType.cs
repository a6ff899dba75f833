namespace UI;

public enum UnionShopTechType { None, Tech, Shop }
