namespace Vela.Client;

public partial class CRoleObject // members who have called for help
{
    const float HelpSeconds = 60;

    public List<HelperData> HelperDatas { get; private set; } = [];

    /// <summary>Only the last call of each counts.</summary>
    public void AddHelper(HelperData helper)
    {
        HelperDatas.RemoveAll(before => before.name == helper.name);
        HelperDatas.Add(helper);
    }

    /// <summary>Those of the last minute.</summary>
    public List<HelperData> GetHelperInfo()
    {
        HelperDatas = HelperDatas.FindAll(static helper => Clock.RealTime - helper.time < HelpSeconds);
        return HelperDatas;
    }

    public void ClearAllHelperInfo() => HelperDatas.Clear();
}
