namespace Logic;

public enum MonthCardEnum { Forever = 2 }
