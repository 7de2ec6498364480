namespace Vela.Client;

public partial class CRoleObject // its buffs: the server tells it of each, with the time that is left
{
    static BuffDataView BuffView => Instance.Get<BuffDataView>()!;

    protected override void InitBuff()
    {
        base.InitBuff();
        BuffView.mBuffAdd.AppendCalls(OnBuffAdd);
        BuffView.mBuffChange.AppendCalls(OnBuffAdd);
        BuffView.mBuffRemove.AppendCalls(OnBuffRemove);
        ShowBuffs();
    }

    protected override void UnInitBuff()
    {
        BuffView.mBuffAdd.RemoveCalls(OnBuffAdd);
        BuffView.mBuffChange.RemoveCalls(OnBuffAdd);
        BuffView.mBuffRemove.RemoveCalls(OnBuffRemove);
        base.UnInitBuff();
    }

    /// <summary>It knows all of its buffs, not only the newest.</summary>
    protected override void SetBuffID() { }

    void ShowBuffs()
    {
        foreach (var buff in BuffView.Buffs)
            OnBuffAdd([buff]);
    }

    void OnBuffAdd(Args? args)
    {
        if (args is not [BuffDataViewObjectItem buff, ..])
            return;
        PlayBuffEffect(buff.bufferID);
        UIManager.GetPanelScript<PlayerMainPanel>()?.AddBuff(buff);
    }

    void OnBuffRemove(Args? args)
    {
        if (args is not [BuffDataViewObjectItem buff, ..])
            return;
        DestroyBuffEffect(buff.bufferID);
        UIManager.GetPanelScript<PlayerMainPanel>()?.DelBuff(buff);
        if (BuffView.Buffs.FirstOrDefault(other => other.bufferID == buff.bufferID) is { } other)
            OnBuffAdd([other]); // the same still works, from somebody else or begun anew
    }
}
