namespace Vela.Server;

public partial class Player // thanks for fetching all content
{
    const string ThankedForDownload = "DLCAward";
    const int ThankedBefore = 623901;

    /// <summary>Once for each role, where there is something to download.</summary>
    [Request(CustomHeader.CLIENT_CUSTOMMSG_DLC_MODULE, MessageDefine.CSDLCAward.DLC_GET_AWARD)]
    void OnDownloadAward(ValueList args)
    {
        if (!World.HandsOutPackages)
            return;
        if (Object.Int(ThankedForDownload) != 0)
        {
            Notify(ThankedBefore);
            return;
        }
        Object.Set(ThankedForDownload, 1);
        GiveReward(Constant("DLCAward"));
    }
}
