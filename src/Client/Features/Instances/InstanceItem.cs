namespace Vela.Client;

/// <summary>A vault, as its card shows it.</summary>
public sealed class InstanceParam
{
    public delegate void ClickCallBack(InstanceItem item);

    public int insID;
    public string insName = "";
    public int insRuleID;
    /// <summary>A <see cref="SingleCoppyType"/>.</summary>
    public int insType;
    public int insGrade, insTeamType, limitLevel, limitMember;
    /// <summary>Seconds; 0 for any time.</summary>
    public int limitTime;
    public int rewardID;
    /// <summary>Its row in the list of the day, which counts how often one may go.</summary>
    public int activityID;
    public string bgPath = "";
    public ClickCallBack? onClick;
}

/// <summary>What the main screen shows of the vault in which the role is.</summary>
public sealed class InstanceInfo
{
    /// <summary>Who has to be beaten, "npc:count,npc:count".</summary>
    public string NpcNum = "";
    public int InstanceTime, TargetPos, Tips1, Tips2;
    /// <summary>Where they are, for those without a row of <see cref="TargetPositionData"/>.</summary>
    public Vector2? Place;
    public float Ratio = 1;
}

/// <summary>The card of a vault.</summary>
public sealed class InstanceItem : SubPanelLogic
{
    const int TooYoung = 140025;

    InstanceParam? data;

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("btn_Join"), OnJoin, rest: 2);
    }

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        if (args is not [InstanceParam param, ..])
            return;
        data = param;
        Follow(ShowInstanceInfo, Role?.activityRecordData, Role?.ChangesOf("Level"));
        ShowInstanceInfo();
    }

    public void ShowInstanceInfo()
    {
        if (data is not { } vault || Role is not { } role)
            return;
        BindRawImage(Child<UIRawImage>("img_BG"), vault.bgPath, bSetNativeSize: false);
        Write("txt_Name", vault.insName);
        Write("txt_Level", role.mLevel < vault.limitLevel ? LabelTool.RedString(vault.limitLevel.ToString()) : vault.limitLevel.ToString());
        Write("txt_TimeLimit", vault.limitTime < 1 ? Local("121") : UtilTools.ConvertSecsToMinute(vault.limitTime % 3600));
        if (role.activityRecordData.GetActivityItemByID(vault.activityID, out var today))
        {
            var left = today.limitTimes - today.times;
            Write("txt_NumLimit", left > 0 ? left.ToString() : LabelTool.RedString(left.ToString()));
            Child<Button>("btn_Join").ShowReady(role.mLevel < vault.limitLevel ? Local("DailyOpenLevel", vault.limitLevel) : left < 1 ? Local("NoneLeftToday") : null);
        }
        Child<ItemRow>("root_Reward").Show(vault.rewardID);
    }

    public void OnJoin()
    {
        if (data is not { } vault)
            return;
        if (Role?.mLevel < vault.limitLevel)
            SystemText.ShowNoneSystemText(TooYoung, [vault.limitLevel]);
        MessageHandler.OnRequestStartInstanceZone(vault.insType, vault.insID);
    }
}

/// <summary>One of the grades in which a team can go somewhere.</summary>
public sealed class InstanceTeamParam
{
    public delegate void ClickCallBack(InstanceTeamItem item);

    public int insID;
    public string insName = "";
    public int insRuleID, insType;
    /// <summary>Its name is a text of the family EventLevel.</summary>
    public int insGrade;
    public int insTeamType, limitLevel, limitMember;
    public string limitTime = "";
    public int rewardID, activityID, power;
    public ClickCallBack? onClick;
}

public sealed class InstanceTeamItem : SubPanelLogic
{
    InstanceTeamParam? data;
    bool m_isSelect;

    public bool IsSelect
    {
        get => m_isSelect;
        set => Show("gameObject_SelectMark", m_isSelect = value);
    }

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("btn_Ins"), OnClickButton, ButtonAniType.none);
    }

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        if (args is not [InstanceTeamParam param, ..])
            return;
        data = param;
        Write("txt_Name", GetString(param.insGrade, StringType.EventLevel));
        IsSelect = false;
    }

    public void OnClickButton() => data?.onClick?.Invoke(this);
}
