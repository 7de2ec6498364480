namespace Vela.Client;

/// <summary>Images that figures leave behind while they move fast.</summary>
public partial class ModelBlur : Script
{
    /// <summary>How many there are.</summary>
    static int sampleNum;

    public static void AddSampleNum() => sampleNum++;
    public static void DelSampleNum() => sampleNum = Math.Max(sampleNum - 1, 0);
}
