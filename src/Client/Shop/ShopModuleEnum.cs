namespace Logic;

/// <summary>The parts of the shop that can be told to refresh.</summary>
public enum ShopModuleEnum { TreasureBox = 3, AdShop = 8, Bag = 12 }
