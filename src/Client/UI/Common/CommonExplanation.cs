namespace Vela.Client;

/// <summary>Explains something with one of the tips. It is opened with the tip's key, as <see cref="CommonHelpBtn"/> does.</summary>
public class CommonExplanation : PanelLogic
{
    readonly MoneyTitleCover _moneyTitle = new();

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("CloseBtn"), HideSelf);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        if (showParams is not [string key])
            return;
        Write("Explaination", GetString(key, StringType.CommonTips));
        _moneyTitle.Hide();
    }

    protected override void OnLeave() => _moneyTitle.Restore();
}

/// <summary>A button that explains.</summary>
public class CommonHelpBtn : Script
{
    /// <summary>The key of the tip.</summary>
    [Authored] public string ID { get; set; } = "";

    protected override void Created() => Get<Button>()?.onClick.Add(OnClickBtn);

    public void OnClickBtn()
    {
        if (ID.Length > 0)
            UIManager.CreatePanel<CommonExplanation>(true, [ID]);
    }
}
