namespace UI;

public static class Bit
{
    public static int Or(int A, int B) => A | B;
    public static int And(int A, int B) => A & B;
    public static int Xor(int A, int B) => A ^ B;
    public static int LeftShift(int A, int num) => A << num;
    public static int RightShift(int A, int num) => A >> num;
}
