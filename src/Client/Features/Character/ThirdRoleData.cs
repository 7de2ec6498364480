using Vela.Client.Core;
using static Vela.Client.MessageDefine;

namespace Vela.Client;

/// <summary>What the server tells of another player. It comes in pages, of which this takes each in its turn.</summary>
public abstract class ThirdRoleData
{
    const int PageCount = 1, PageIndex = 2, FirstOfPage = 3;

    readonly ValueList fullData = ValueList.Get();
    int _pages; // how many have come

    /// <summary>All pages are there.</summary>
    public bool bFinish { get; private set; }

    /// <summary>Takes a page, if it is the next one, and calls back after the last.</summary>
    public void UpdataInfo(ValueList? page, Action? refresh)
    {
        if (page is null || page.GetInt32(PageIndex, -1) != _pages || bFinish)
            return;
        fullData.Copy(page, FirstOfPage, page.GetCount());
        if (++_pages != page.GetInt32(PageCount, 0))
            return;
        bFinish = true;
        ToView(fullData);
        refresh?.Invoke();
    }

    /// <summary>Begins anew.</summary>
    public void BaseInfoInit()
    {
        (bFinish, _pages) = (false, 0);
        fullData.Clear();
    }

    private protected abstract void ToView(ValueList values);
}

/// <summary>Who another player is, and how the player looks.</summary>
public sealed class ThirdRoleBaseInfo : ThirdRoleData
{
    const int RowCount = 3, RowWidth = 4, FirstRow = 5;

    public RoleInfo mRoleInfo { get; } = new();
    public RoleModel mRoleModel { get; } = new();

    private protected override void ToView(ValueList values)
    {
        var (count, width) = (values.GetInt32(RowCount, 0), values.GetInt32(RowWidth, 0));
        for (var at = FirstRow; width >= 2 && count-- > 0 && at + width <= values.GetCount(); at += width)
            Take(values.GetString(at, ""), values.GetValue(at + 1)!);
    }

    void Take(string name, Value value)
    {
        const int perRebirth = 10;
        switch (name)
        {
            case "Name": mRoleInfo.PropName = value.GetString(); break;
            case "GuildName": mRoleInfo.PropGuild = value.GetString(); break;
            case "HeadPhoto": mRoleInfo.PropCustomHeadIcon = value.GetString(); break;
            case "Sex": mRoleInfo.PropSex = value.GetInt32(); break;
            case "Job": (mRoleInfo.PropRebirthLevel, mRoleInfo.PropJob) = Math.DivRem(value.GetInt32(), perRebirth); break;
            case "Level": mRoleInfo.PropLvl = value.GetInt32(); break;
            case "BattleAbility": mRoleInfo.PropPower = value.GetInt32(); break;
            case "Hair": mRoleModel.hair = value.GetInt32(); break;
            case "Cloth": mRoleModel.clothModel = value.GetInt32(); break;
            case "Weapon": mRoleModel.weapenModel = value.GetInt32(); break;
            case "Wing": mRoleModel.wing = value.GetInt32(); break;
        }
    }
}

public static partial class MessageHandler // how other players look
{
    /// <summary>Asks about a player; see <see cref="queryRoleInfoDelegate"/>.</summary>
    public static void OnLogicQueryPlayer(string name)
    {
        if (name.Length > 0)
            GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_SNS_DATA, [(int)SNS_DATA_Em.SNS_DATA_REQUEST_FORM_RANK_LIST_PLAYER, WideStr.Make(name)]);
    }

    [Reply(CallbackDefine.SERVER_CUSTOMMSG_SNS_DATA)]
    static void OnSNSCallBack(int id, ValueList args, object? context)
    {
        if (args.GetInt32(0, 0) == (int)SNS_DATA_Em.SNS_DATA_REQUEST_FORM_RANK_LIST_PLAYER)
            queryRoleInfoDelegate.ExecuteCalls([args]);
    }
}
