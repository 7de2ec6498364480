namespace Vela.Client;

/// <summary>What the server tells of another player. It comes in pages, of which this takes each in its turn.</summary>
public abstract class ThirdRoleData
{
    const int PageCount = 1, PageIndex = 2, FirstOfPage = 3;

    private protected readonly ValueList fullData = ValueList.Get();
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

/// <summary>Who another player is, how the player looks, and what the player wears.</summary>
public sealed class ThirdRoleBaseInfo : ThirdRoleData
{
    const int FirstBlock = 3;

    public RoleInfo mRoleInfo { get; } = new();
    public RoleModel mRoleModel { get; } = new();

    /// <summary>The pieces by their positions, which begin with 1. Those without an item are empty places.</summary>
    public PackDataViewEquipmentItem[] mRoleEquipments { get; } = [.. Enumerable.Range(0, ItemDefine.EQUIPNUM).Select(static _ => new PackDataViewEquipmentItem())];

    private protected override void ToView(ValueList values)
    {
        for (var i = 0; i < mRoleEquipments.Length; i++)
            mRoleEquipments[i] = new();
        FreshRoleInfo(values);
    }

    /// <summary>Four blocks of rows: properties, worn pieces, what was refined, and what elves bring.</summary>
    public void FreshRoleInfo(ValueList values)
    {
        var at = FirstBlock;
        foreach (var row in Rows(values, ref at, width: 2))
            Take(values.GetString(row, ""), values.GetValue(row + 1)!);
        foreach (var (i, row) in Rows(values, ref at, width: 6).Index())
            if (i < mRoleEquipments.Length && ReadPiece(values, row) is { } piece)
                mRoleEquipments[i] = piece;
        foreach (var row in Rows(values, ref at, width: 2))
            if (PieceAt(values.GetInt32(row, 0)) is { } piece)
                piece.refineDic = UtilsItem.ParseRefineProps1(values.GetString(row + 1, ""));
        foreach (var row in Rows(values, ref at, width: 7))
            if (PieceAt(values.GetInt32(row, 0)) is { } piece)
                piece.mindList = [.. Enumerable.Range(row + 1, piece.mindList.Length).Select(cell => values.GetInt32(cell, 0))];
    }

    /// <summary>Where the rows of a block begin. Its head says how many there are, and how wide; between two blocks lies a cell.</summary>
    static List<int> Rows(ValueList values, ref int at, int width)
    {
        const int head = 2, gap = 1;
        var (count, actual) = (values.GetInt32(at, 0), values.GetInt32(at + 1, 0));
        var rows = new List<int>();
        for (at += head; count > 0 && actual >= width && at + actual <= values.GetCount(); count--, at += actual)
            rows.Add(at);
        at += gap;
        return rows;
    }

    PackDataViewEquipmentItem? PieceAt(int position) => position > 0 && position <= mRoleEquipments.Length ? mRoleEquipments[position - 1] : null;

    static PackDataViewEquipmentItem? ReadPiece(ValueList values, int row)
    {
        if (UtilsItem.GetItemInfo(values.GetString(row, ""), values.GetInt32(row + 1, 0)) is not EquipItemInfo info)
            return null;
        (info.strModifyPackage, info.star) = (values.GetString(row + 2, ""), values.GetInt32(row + 3, 0));
        var gems = values.GetString(row + 5, "").Split(',');
        return new()
        {
            itemInfo = info, strenLv = values.GetInt32(row + 4, 0),
            gemList = [.. Enumerable.Range(0, ItemDefine.GEMNUM).Select(i => gems.ElementAtOrDefault(i) is { } gem and not "-1" ? gem : "")],
        };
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
            case "VipLevel": mRoleInfo.PropVip = value.GetInt32(); break;
            case "CurTitle": mRoleInfo.PropTitle = value.GetInt32(); break;
            case "BattleAbility": mRoleInfo.PropPower = value.GetInt32(); break;
            case "TrainStateLevel": mRoleInfo.PropTrainStateLevel = value.GetInt32(); break;
            case "HP": mRoleInfo.PropCurHP = value.GetInt64(); break;
            case "MaxHP": mRoleInfo.PropMaxHP = value.GetInt64(); break;
            case "MoveSpeed": mRoleInfo.PropMoveSpeed = value.GetFloat(); break;
            case "Hair": mRoleModel.hair = value.GetInt32(); break;
            case "Cloth": mRoleModel.clothModel = value.GetInt32(); break;
            case "Weapon": mRoleModel.weapenModel = value.GetInt32(); break;
            case "Wing": mRoleModel.wing = value.GetInt32(); break;
            default:
                if (RoleValue.Find(name) is { } known)
                    known.Of(mRoleInfo) = value.GetInt32();
                break;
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
