/*
 * ShowInputPanel passes the range, the value and a callback, and OnOpen keeps them. Digits, Max
 * and Del change current and report it at once; the upper limit is held at each digit, the lower
 * one at Commit. Frame closes the pad when the panel it belongs to no longer shows.
 */
namespace Vela.Client;

/// <summary>A pad of digits beside the number that the player changes. Each key is told at once.</summary>
public class NumInputPanel : PanelLogic
{
    const int TooMuch = 130012, TooLittle = 131010;
    const float FromSide = 174;

    long current, max;
    int min;
    Action<long>? action;
    /// <summary>The panel that the number is for, if it has one.</summary>
    string asker = "";
    UIRect bg = null!;

    /// <param name="_action">Gets the number after each key.</param>
    /// <param name="isright">On which side of the screen the pad shows.</param>
    public static void ShowInputPanel(int min, long max, long curValue, Action<long>? _action, bool isright = true) =>
        UIManager.CreatePanel<NumInputPanel>(true, [min, max, curValue, _action, isright]);

    public override void OnInit()
    {
        base.OnInit();
        bg = Child("BG").rect!;
        for (var digit = 0; digit < 10; digit++)
        {
            // A copy for each turn: the lambdas would otherwise share the loop variable and all
            // enter 10.
            var pressed = digit;
            BindButton(Child<Button>(digit.ToString()), () => Input(pressed));
        }
        BindButton(Child<Button>("Max"), () => Set(max));
        BindButton(Child<Button>("Del"), () =>
        {
            // Drops the last digit: 125 becomes 12, and 7 becomes 0. At 0 nothing is reported.
            if (current != 0)
                Set(current / 10);
        });
        BindButton(Child<Button>("Commit"), Commit);
        BindButton(Child<Button>("closeBtn"), HideSelf, ButtonAniType.none);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        // The types must match exactly: an int passed for the maximum fails the pattern and leaves
        // the old values.
        if (showParams is not [int least, long most, long value, var told, bool isright])
            return;
        (min, max, current, action) = (least, most, value, told as Action<long>);
        // Found through the object the callback belongs to. A static method has none, so the pad
        // then stays until it is closed.
        asker = (action?.Target as UIBase)?.GetInParent<PanelLogic>()?.panelName ?? "";
        bg.anchorMin = bg.anchorMax = new(isright ? 1 : 0, .5f);
        bg.anchoredPosition = new(isright ? -FromSide : FromSide, 0);
    }

    public override void OnRefresh(Args? showParams) => OnOpen(showParams);

    protected override void OnLeave() => (action, asker) = (null, "");

    protected override void Frame()
    {
        if (asker.Length > 0 && UIManager.GetPanelScript(asker) is not { isShowing: true })
            HideSelf();
    }

    void Set(long value)
    {
        current = value;
        action?.Invoke(value);
    }

    /// <summary>A digit more.</summary>
    public void Input(int digit)
    {
        // Int128 keeps the product from overflowing near the top of long. With max 99 and current
        // 12, a 5 would make 125, so the value becomes 99.
        if ((Int128)current * 10 + digit <= max)
        {
            Set(current * 10 + digit);
            return;
        }
        current = max;
        SystemText.ShowNoneSystemText(TooMuch, null);
        action?.Invoke(max);
    }

    void Commit()
    {
        // Smaller numbers are allowed while typing, since 15 begins with 1 even if min is 10. The
        // caller gets min here as a last report.
        if (current < min && action is not null)
        {
            action(min);
            SystemText.ShowNoneSystemText(TooLittle, [min]);
        }
        HideSelf();
    }
}
